import { deploymentSettings, variableOf } from './settings.mjs';

/** A build succeeds without these settings, and guests would be the first to notice. */
const lacks = [
  {
    settings: ['oloCheckoutJs', 'oloCheckoutBrandAccessId'],
    lack: 'new cards can be entered by the PCI proxy alone',
  },
  {
    settings: ['pciProxyJs', 'pciProxyMerchantId'],
    lack: 'new cards can be entered by Olo Checkout alone',
  },
  { settings: ['oloPayJs'], in: ['web'], lack: 'browsers offer no Apple Pay or Google Pay' },
  {
    settings: ['merchantIdentifier', 'googlePayJs'],
    in: ['phone'],
    lack: 'the app offers no Apple Pay or Google Pay',
  },
  { settings: ['radarBaseUrl', 'radarKey'], lack: 'no search by address, and no map' },
  {
    settings: ['frontendBaseUrl', 'branchUrl'],
    in: ['phone'],
    lack: 'links that guests share lead nowhere, and none opens the app',
  },
  { settings: ['kioskLocationId'], in: ['kiosk'], lack: 'it orders at restaurant 7001' },
  {
    settings: ['marketingSiteBaseUrl', 'iosAppLink', 'androidAppLink', 'careersLink'],
    in: ['web', 'phone'],
    lack: "links to the brand's site and to the app lead elsewhere",
  },
  {
    settings: ['instagramLink', 'facebookLink', 'tiktokLink'],
    in: ['web', 'phone'],
    lack: 'links to the social networks lead elsewhere',
  },
  {
    settings: ['doNotSellLink', 'accountDeletionLink'],
    in: ['web', 'phone'],
    lack: 'guests find no form about their data',
  },
];

/** Tells who builds for guests what is still to be set. */
export function nameMissingSettings(build) {
  const set = deploymentSettings();
  const missing = lacks
    .filter(({ in: builds = [build] }) => builds.includes(build))
    .map(({ settings, lack }) => ({ unset: settings.filter((name) => !set[name]), lack }))
    .filter(({ unset }) => unset.length);
  if (!missing.length) return;
  console.warn('\nSettings that this build goes without:');
  for (const { unset, lack } of missing) {
    console.warn(`\n  ${unset.map(variableOf).join(', ')}\n    ${lack}`);
  }
}
