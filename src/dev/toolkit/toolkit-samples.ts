/** The samples on the toolkit page. */

const light = '--color-quaternary';
const dark = '--color-cloud';

export const colors = [
  ['Base 1 — Whipped Cream', 'Text, screen & card backgrounds', '#FDFDFB', 'base-primary', light],
  [
    'Base 2 — Pancake Batter',
    'Text, screen & card backgrounds',
    '#F8F7F2',
    'base-secondary',
    light,
  ],
  [
    'Primary - Nautical',
    'Primary CTA, Secondary CTA Outlines, Text Links, Icons, Clickable Elements, Graphic Elements',
    '#3F5E71',
    'nautical',
    dark,
  ],
  ['Primary - Nautical Darker', 'Primary Elements Hover', '#224052', 'nautical-darker', dark],
  ['Primary - Coffee', 'Text & Graphic Elements', '#534E4C', 'coffee', dark],
  ['Secondary - Iced Coffee', 'Text & Graphic Elements', '#7B7368', 'iced-coffee', dark],
  [
    'Secondary - Fresh Mint',
    'Graphic Elements & Select Backgrounds',
    '#BACDB6',
    'fresh-mint',
    light,
  ],
  ['Secondary - Ice', 'Graphic Elements & Select Backgrounds', '#D5E0E7', 'ice', light],
  [
    'Secondary - Buttermilk',
    'Graphic Elements & Select Backgrounds',
    '#F3F0E6',
    'buttermilk',
    light,
  ],
  [
    'Tertiary — Blueberry',
    'Text, Graphic Elements & Select Backgrounds',
    '#133144',
    'blueberry',
    dark,
  ],
  ['Neutrals - Cloud', 'Text, Screen & Card Backgrounds', '#FFFFFF', 'cloud', light],
  ['Neutrals - Morning Fog', 'Text, Select Backgrounds', '#F5F8FA', 'morning-fog', light],
  ['Neutrals - Seaglass', 'Graphic Elements & Focus state', '#6E93AA', 'seaglass', dark],
  [
    'Neutrals - Twilight',
    'Text, Graphic Elements & Select Backgrounds',
    '#2C4B5F',
    'twilight',
    dark,
  ],
  ['Feedback - Error & Favorite', 'Error & Outline of a favorited item', '#A50E3B', 'error', dark],
  [
    'Feedback - Error Hover & Focus',
    'Hover & focus state of a favorited item, or of a checkbox or radio button with an error',
    '#DE6B86',
    'error-lighter',
    dark,
  ],
  [
    'Feedback - Favorite Animation',
    'Animation on a favorited item (click/tap state)',
    '#EFA9B9',
    'favorite-animate',
    light,
  ],
  [
    'Feedback - Input & Error Alert Fill',
    'Fill color on an input, dropdown, or alert with an error message',
    '#FAECEF',
    'error-fill',
    light,
  ],
  [
    'Feedback - Success',
    'Indication of a successful input or submission',
    '#025D4C',
    'success',
    dark,
  ],
  [
    'Feedback - Success Alert Fill',
    'Fill color on an alert with a success message',
    '#EBF3EE',
    'success-lighter',
    light,
  ],
].map(([name = '', uses = '', code = '', color = '', ink = '']) => ({
  name,
  uses,
  code,
  background: `var(--color-${color})`,
  ink: `var(${ink})`,
}));

export const textures = [
  ['Textures - Eggshell', '#FDFDFB', 'texture--eggshell'],
  ['Textures - Pancake Batter', '#F8F7F2', 'texture--pancake-batter'],
  ['Textures - Sea Salt', '#F5F8FA', 'texture--sea-salt'],
  ['Textures - Ice', '#D5E0E7', 'texture--ice'],
  ['Textures - Mint', '#BACDB6', 'texture--fresh-mint'],
  ['Patterns - Marble', 'IMAGE', 'marble'],
].map(([name = '', code = '', texture = '']) => ({ name, code, texture }));

export const paragraphStyles = [
  ['P1', 'p1'],
  ['P1 Bold', 'p1 bold'],
  ['P1 Link', 'p1 link'],
  ['P2', 'p2'],
  ['P2 Bold', 'p2 bold'],
  ['P2 Link', 'p2 link'],
  ['P3', 'p3'],
  ['P3 Bold', 'p3 bold'],
  ['P3 Link', 'p3 link'],
  ['Micro', 'text--micro'],
].map(([name = '', style = '']) => ({ name, style }));

export const otherStyles = [
  ['Large Button Text', 'text--btn--lg'],
  ['Small Button Text', 'text--btn--sm'],
  ['Navigation Item', 'text--navigation'],
  ['PDP Customizations Large', 'p1-pdp'],
  ['PDP Customizations Large Bold', 'p1-pdp bold'],
  ['PDP Customizations Small', 'p2-pdp'],
  ['PDP Customizations Small Bold', 'p2-pdp bold'],
  ['PDP Customizations X-Small', 'p3-pdp'],
  ['PDP Customizations X-Small Bold', 'p3-pdp bold'],
].map(([name = '', style = '']) => ({ name, style }));

const buttons = (size: string) => [
  { style: `btn--primary${size}` },
  { style: `btn--secondary${size}` },
  { style: `btn--secondary${size}`, icon: '16-down' },
  { style: `btn--tertiary${size}`, onDark: true },
  { style: `btn--tertiary${size}`, icon: '16-down', onDark: true },
];

export const buttonGroups: {
  name: string;
  buttons: { style: string; icon?: string; onDark?: boolean }[];
}[] = [
  { name: 'Large Button', buttons: buttons('') },
  { name: 'Small Button', buttons: buttons('--sm') },
];

export const linkGroups = [
  { name: 'Large Linkbutton', size: 'lg' },
  { name: 'Small Linkbutton', size: 'sm' },
];

const words = (text: string) => text.trim().split(/\s+/);

export const iconGroups = [
  { name: '8 x 8', size: 'xs', icons: words('8-checkmark 8-minus 8-plus 8-right') },
  {
    name: '12 x 12',
    size: 'sm',
    icons: words('12-add 12-minus 12-checkmark 12-down 12-up 12-left 12-right 12-lock-filled'),
  },
  {
    name: '16 x 16',
    size: 'base',
    icons: words(`
      16-add 16-circle-add 16-circle-add-filled 16-circle-minus 16-circle-minus-filled 16-minus
      16-checkmark 16-checkmark-filled 16-checkmark-success 16-close 16-birthday 16-carry-out
      16-curbside 16-delivery 16-dine-in 16-credit-card 16-giftcard 16-down 16-up 16-left 16-right
      16-external-link 16-hide 16-show 16-info 16-warning 16-location 16-map 16-map-pin
      16-map-pin-filled 16-lock 16-lock-filled 16-mail 16-phone 16-phone-filled 16-time 16-tooltip
      16-trash`),
  },
  {
    name: '24 x 24',
    size: 'md',
    icons: words(`
      24-add 24-minus 24-circle-add 24-circle-add-filled 24-circle-minus 24-circle-minus-filled
      24-circle-checkmark 24-circle-checkmark-filled 24-curbside-mv 24-close 24-checkmark
      24-cart-empty 24-cart-full 24-cart-counter 24-carry-out 24-curbside 24-delivery 24-dine-in
      24-dropdown 24-dropdown-filled 24-dropdown-up 24-dropdown-up-filled 24-external-link 24-info
      24-liked 24-liked-filled 24-unliked 24-location 24-location-filled 24-map 24-map-filled
      24-map-pin 24-map-pin-filled 24-menu 24-phone 24-phone-filled 24-search 24-time 24-trash`),
  },
  {
    name: '32 x 32',
    size: 'lg',
    icons: words(`
      32-circle-add 32-circle-add-filled 32-circle-minus 32-circle-minus-filled 32-circle-back
      32-circle-checkmark-filled 32-circle-close-filled 32-circle-search-filled
      32-circle-search-disabled 32-carry-out 32-curbside 32-delivery 32-dine-in 32-cart-empty
      32-cart-full 32-cart-counter 32-external-link 32-giftcard 32-payment 32-liked 32-liked-filled
      32-unliked 32-location 32-location-filled 32-map-pin 32-map-pin-filled 32-lock 32-lock-outline
      32-lock-outline-filled 32-menu 32-search-mv 32-notification 32-phone 32-phone-filled 32-user
      32-user-hover 32-guest 32-guest-hover`),
  },
  { name: '48 x 48', size: 'xl', icons: words('48-dislike 48-like') },
  { name: 'Social', size: 'xl', icons: words('facebook instagram tiktok x-twitter') },
  {
    name: 'Navigation',
    size: 'xl',
    icons: words(`
      nav-home nav-home-filled nav-more nav-more-filled nav-order nav-order-filled nav-waitlist
      nav-waitlist-filled`),
  },
];

export const inputColumns = [
  { name: 'Input (Morning Fog)', theme: '' },
  { name: 'Input (Cloud)', theme: 'cloud-theme' },
];

export const inputs: {
  label: string;
  value?: string;
  disabled?: boolean;
  error?: string;
  icon?: string;
  action?: string;
  note?: boolean;
}[] = [
  { label: 'Label - Filled', value: 'Filled' },
  { label: 'Label - Filled with Icon', value: 'Filled with Icon', icon: '16-show' },
  { label: 'Label - Disabled', disabled: true },
  { label: 'Label - Filled - Disabled', value: 'Filled', disabled: true },
  { label: 'Label - Note', note: true },
  { label: 'Label with Icon - Note', icon: '16-show', note: true },
  { label: 'Label - Filled - Error', value: 'Filled', error: 'We have encountered an error' },
  { label: 'Locked', disabled: true, icon: '16-lock-filled', note: true },
  { label: 'Name', action: 'Apply' },
  { label: 'Name', value: 'Filled', action: 'Remove' },
  { label: 'Name', action: 'Apply', note: true },
];

export const searches: {
  label: string;
  icon: string;
  disabled?: boolean;
  error?: string;
  suggestions?: string[];
}[] = [
  { label: 'Search for a location', icon: '24-search' },
  { label: 'Search is not available', icon: '32-search-disabled', disabled: true },
  { label: 'Search for a location', icon: '24-search', error: 'We have encountered an error' },
  {
    label: 'Search for a location',
    icon: '24-search',
    suggestions: ['Newport', 'New London', 'New York City'],
  },
];

export const checkboxes: { text: string; on?: boolean; disabled?: boolean; error?: boolean }[] = [
  { text: 'Checked', on: true },
  { text: 'Checked disabled', on: true, disabled: true },
  { text: 'Unchecked' },
  { text: 'Unchecked disabled', disabled: true },
  { text: 'Unchecked with Error', error: true },
];

export const radios: {
  text: string;
  group?: string;
  on?: boolean;
  disabled?: boolean;
  error?: boolean;
}[] = [
  { text: 'Radio', group: 'radio-checked', on: true },
  { text: 'Radio disabled', on: true, disabled: true },
  { text: "un-Radio'd", group: 'radio-unchecked' },
  { text: "un-Radio'd disabled", disabled: true },
  { text: "un-Radio'd with Error", group: 'radio-error', error: true },
];

export const toggles = [
  { text: 'Toggled', on: true, disabled: false },
  { text: 'Untoggled', on: false, disabled: false },
  { text: 'Untoggled Disabled', on: false, disabled: true },
  { text: 'Toggled Disabled', on: true, disabled: true },
];

export const tags = [
  { style: 'tag--primary', text: 'In Progress' },
  { style: 'tag--secondary', text: 'Scheduled' },
  { style: 'tag--tertiary', text: 'Completed' },
  { style: 'tag--quaternary', text: 'Canceled' },
];

export const logos = [
  'main-logo-primary',
  'main-logo-white',
  'cube-logo-primary',
  'cube-logo-white',
];

export const favicons = [
  { file: 'favicon-16x16.png', caption: '16x16', size: 16 },
  { file: 'favicon-32x32.png', caption: '32x32', size: 32 },
  { file: 'favicon-96x86.png', caption: 'Desktop Shortcut Icon (and Google TV)', size: 96 },
];

export const options: {
  type: 'checkbox' | 'radio';
  text: string;
  on?: boolean;
  off?: boolean;
}[] = [
  { type: 'checkbox', text: 'Half Avocado', on: true },
  { type: 'checkbox', text: 'Butter & Jam' },
  { type: 'checkbox', text: 'Sold out', off: true },
  { type: 'radio', text: 'Oat', on: true },
  { type: 'radio', text: 'Almond' },
  { type: 'radio', text: 'Sold out', off: true },
];
