import { deploymentSettings, variableOf } from './settings.mjs';

/** Builds succeed without these settings, but guests would notice. */
const optionalSettings = [
  {
    settings: ['oloCheckoutJs', 'oloCheckoutBrandAccessId'],
    effect: 'new cards can be entered by the PCI proxy alone',
  },
  {
    settings: ['pciProxyJs', 'pciProxyMerchantId'],
    effect: 'new cards can be entered by Olo Checkout alone',
  },
  { settings: ['oloPayJs'], in: ['web'], effect: 'browsers offer no Apple Pay or Google Pay' },
  {
    settings: ['merchantIdentifier', 'googlePayJs'],
    in: ['phone'],
    effect: 'the app offers no Apple Pay or Google Pay',
  },
  { settings: ['radarBaseUrl', 'radarKey'], effect: 'no search by address, and no map' },
  {
    settings: ['frontendBaseUrl'],
    in: ['web'],
    effect: 'previews of shared links show an invented address and no picture',
  },
  {
    settings: ['frontendBaseUrl', 'branchUrl'],
    in: ['phone'],
    effect: 'links that guests share lead nowhere, and none opens the app',
  },
  {
    settings: ['branchKey'],
    in: ['phone'],
    effect: 'links that guests share open the app, but not their page',
  },
  { settings: ['kioskLocationId'], in: ['kiosk'], effect: 'it orders at restaurant 7001' },
  {
    settings: ['marketingSiteBaseUrl', 'iosAppLink', 'androidAppLink', 'careersLink'],
    in: ['web', 'phone'],
    effect: "links to the brand's site and to the app lead elsewhere",
  },
  {
    settings: ['instagramLink', 'facebookLink', 'tiktokLink'],
    in: ['web', 'phone'],
    effect: 'links to the social networks lead elsewhere',
  },
  {
    settings: ['doNotSellLink', 'accountDeletionLink'],
    in: ['web', 'phone'],
    effect: 'guests find no form about their data',
  },
];

/** Prints the settings that are missing in a build for guests. */
export function warnAboutMissingSettings(build) {
  const set = deploymentSettings();
  const missing = optionalSettings
    .filter(({ in: builds = [build] }) => builds.includes(build))
    .map(({ settings, effect }) => ({ unset: settings.filter((name) => !set[name]), effect }))
    .filter(({ unset }) => unset.length);
  if (!missing.length) return;
  console.warn('\nSettings that this build goes without:');
  for (const { unset, effect } of missing) {
    console.warn(`\n  ${unset.map(variableOf).join(', ')}\n    ${effect}`);
  }
}
