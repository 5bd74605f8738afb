import js from '@eslint/js';
import angular from 'angular-eslint';
import importX from 'eslint-plugin-import-x';
import { createTypeScriptImportResolver } from 'eslint-import-resolver-typescript';
import globals from 'globals';
import { defineConfig, globalIgnores } from 'eslint/config';
import tseslint from 'typescript-eslint';

const areas = [
  'account',
  'locations',
  'handoff',
  'menu',
  'product',
  'bag',
  'checkout',
  'orders',
  'home',
  'waitlist',
  'analytics',
  'dev',
];

/** Folders of src/ that each layer must not import from. */
const hidden = {
  core: ['api', 'shared', 'app', ...areas],
  api: ['shared', 'app', ...areas],
  shared: ['app', ...areas],
  ...Object.fromEntries(areas.map((area) => [area, ['app']])),
};

// The rule compares resolved paths, so core/menu/ isn't confused with the area menu/.
const arrows = Object.entries(hidden).map(([folder, others]) => ({
  target: `./src/${folder}`,
  from: others.map((other) => `./src/${other}`),
  message: `Don't import this in ${folder}/: see docs/architecture.md for the layers.`,
}));

/**
 * Only an area's own screens may import from its folders. Files at the top of an area are public.
 */
const faces = areas.map((area) => ({
  target: `./src/!(${area})/**`,
  from: `./src/${area}/!(testing)/**`,
  message: `This folder is private. Move what other areas need to the top of ${area}/ or to shared/.`,
}));

/** Requests fail with an `HttpErrorResponse`, which doesn't extend `Error` but may be thrown. */
const throwable = {
  allow: [{ from: 'package', package: '@angular/common', name: 'HttpErrorResponse' }],
};

export default defineConfig(
  globalIgnores([
    'dist/',
    'platforms/',
    '.angular/',
    'test-results/',
    'playwright-report/',
    'src/assets/',
  ]),
  js.configs.recommended,
  tseslint.configs.recommended,
  tseslint.configs.stylistic,
  {
    rules: {
      '@typescript-eslint/no-unused-vars': [
        'error',
        { argsIgnorePattern: '^_', varsIgnorePattern: '^_' },
      ],
      // The platform's records need these patterns.
      '@typescript-eslint/consistent-type-definitions': 'off',
      '@typescript-eslint/no-empty-function': 'off',
    },
  },
  {
    files: ['src/**/*.ts'],
    extends: [angular.configs.tsRecommended],
    processor: angular.processInlineTemplates,
    languageOptions: {
      parserOptions: {
        project: ['tsconfig.app.json', 'tsconfig.spec.json'],
        tsconfigRootDir: import.meta.dirname,
      },
    },
    plugins: { 'import-x': importX },
    settings: {
      'import-x/resolver-next': [createTypeScriptImportResolver({ project: 'tsconfig.app.json' })],
    },
    rules: {
      // Some selectors combine an element and an attribute, and not all start with app-.
      '@angular-eslint/component-selector': 'off',
      '@angular-eslint/directive-selector': 'off',
      '@angular-eslint/no-output-on-prefix': 'off',
      '@angular-eslint/prefer-on-push-component-change-detection': [
        'error',
        { allowExplicitOnPush: false },
      ],
      // Write `void` before a promise if you don't wait for it.
      '@typescript-eslint/no-floating-promises': 'error',
      // Throw a `UserFacingError` for texts that guests read, or a `RejectedError` if the platform
      // or a rule said no.
      '@typescript-eslint/only-throw-error': ['error', throwable],
      '@typescript-eslint/prefer-promise-reject-errors': ['error', throwable],
      'import-x/no-restricted-paths': ['error', { zones: [...arrows, ...faces] }],
      '@typescript-eslint/no-restricted-imports': [
        'error',
        {
          name: '@ionic/angular',
          allowTypeImports: true,
          message:
            'Import from the path of the component, such as @ionic/angular/ion-content. The whole package adds 25 kB.',
        },
      ],
      'no-restricted-syntax': [
        'error',
        {
          selector: "CallExpression[callee.object.name='Date'][callee.property.name='now']",
          message: 'Use the clock in core/time, which tests and the local build can set.',
        },
        {
          selector: "NewExpression[callee.name='Date'][arguments.length=0]",
          message: 'Use the clock in core/time, which tests and the local build can set.',
        },
      ],
    },
  },
  {
    files: ['src/**/*.html'],
    extends: [angular.configs.templateRecommended, angular.configs.templateAccessibility],
  },
  {
    files: ['src/**/*.html'],
    ignores: ['src/index.html', 'src/dev/**', 'src/**/*.spec.ts/**'],
    rules: {
      'no-restricted-syntax': [
        'error',
        {
          selector: [
            'Text[value=/[a-z]{2}/i]',
            'BoundText[value.ast.strings.0=/[a-z]{2}/i]',
            'BoundText[value.ast.strings.1=/[a-z]{2}/i]',
            'TextAttribute[name=/^(aria-label|alt|placeholder)$/][value=/[a-z]/i]',
          ].join(),
          message: 'Put texts for guests into src/assets/i18n/en.json and use their keys.',
        },
      ],
    },
  },
  {
    files: ['**/*.{js,mjs}', 'server/**', 'e2e/**', 'art/**', 'bench/**'],
    languageOptions: { globals: globals.node },
  },
  {
    // Playwright finds out from the pattern which fixtures a fixture needs. An empty one means
    // none.
    files: ['e2e/testing/**'],
    rules: { 'no-empty-pattern': 'off' },
  },
);
