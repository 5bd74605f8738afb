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

/** Which folders of src/ each layer must not know. */
const hidden = {
  core: ['api', 'shared', 'app', ...areas],
  api: ['shared', 'app', ...areas],
  shared: ['app', ...areas],
  ...Object.fromEntries(areas.map((area) => [area, ['app']])),
};

// Paths are resolved before they are compared: core/menu/ is not the area menu/.
const arrows = Object.entries(hidden).map(([folder, others]) => ({
  target: `./src/${folder}`,
  from: others.map((other) => `./src/${other}`),
  message: `${folder}/ does not know it: see docs/architecture.md.`,
}));

/** The folders of an area belong to its own screens; what lies at its top is open to all. */
const faces = areas.map((area) => ({
  target: `./src/!(${area})/**`,
  from: `./src/${area}/!(testing)/**`,
  message: `This folder is closed: move what others may use to the top of ${area}/, or into shared/.`,
}));

/** What requests fail with is no `Error`, and as good as one. */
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
      // The platform's own records have fields of these shapes.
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
      // Some selectors are an element and an attribute, and not all begin with app-.
      '@angular-eslint/component-selector': 'off',
      '@angular-eslint/directive-selector': 'off',
      '@angular-eslint/no-output-on-prefix': 'off',
      '@angular-eslint/prefer-on-push-component-change-detection': 'error',
      // Whoever does not wait for a promise says so: `void`.
      '@typescript-eslint/no-floating-promises': 'error',
      // What a guest is to read is a `UserFacingError`, a no among them a `Refusal`.
      '@typescript-eslint/only-throw-error': ['error', throwable],
      '@typescript-eslint/prefer-promise-reject-errors': ['error', throwable],
      'import-x/no-restricted-paths': ['error', { zones: [...arrows, ...faces] }],
      '@typescript-eslint/no-restricted-imports': [
        'error',
        {
          name: '@ionic/angular',
          allowTypeImports: true,
          message:
            'Import the widget by its own path, such as @ionic/angular/ion-content: the whole package weighs 25 kB.',
        },
      ],
      'no-restricted-syntax': [
        'error',
        {
          selector: "CallExpression[callee.object.name='Date'][callee.property.name='now']",
          message: 'Ask the clock of core/time: tests and the local build set it.',
        },
        {
          selector: "NewExpression[callee.name='Date'][arguments.length=0]",
          message: 'Ask the clock of core/time: tests and the local build set it.',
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
          message: 'What guests read or hear stands in src/assets/i18n/en.json.',
        },
      ],
    },
  },
  {
    files: ['**/*.{js,mjs}', 'server/**', 'e2e/**', 'art/**', 'bench/**'],
    languageOptions: { globals: globals.node },
  },
  {
    // Playwright reads from the pattern which fixtures one needs: none is an empty pattern.
    files: ['e2e/testing/**'],
    rules: { 'no-empty-pattern': 'off' },
  },
);
