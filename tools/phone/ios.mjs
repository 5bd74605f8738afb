// Adds what our app needs to the files of an iOS project.
import { writeFile } from 'node:fs/promises';
import { replaceTexts } from '../replace-texts.mjs';
import { setValues } from './set-values.mjs';

const whyLocation = 'Mornvale finds restaurants near you, and checks you in when you arrive.';

const infoPlistEntries = (scheme) => `	<key>NSLocationWhenInUseUsageDescription</key>
	<string>${whyLocation}</string>
	<key>NSLocationAlwaysAndWhenInUseUsageDescription</key>
	<string>${whyLocation}</string>
	<key>NSUserTrackingUsageDescription</key>
	<string>This shows us which of our messages are of use to you.</string>
	<key>LSApplicationQueriesSchemes</key>
	<array><string>comgooglemaps</string><string>waze</string></array>
	<key>UIBackgroundModes</key>
	<array><string>location</string><string>remote-notification</string></array>
	<key>CFBundleURLTypes</key>
	<array><dict><key>CFBundleURLSchemes</key><array><string>${scheme}</string></array></dict></array>
</dict>
</plist>`;

const appleSignIn = `
	<key>com.apple.developer.applesignin</key>
	<array><string>Default</string></array>`;

/** Entitlements for push notifications, and for links to the web site that open the app. */
const entitlements = `<?xml version="1.0" encoding="UTF-8"?>
<!DOCTYPE plist PUBLIC "-//Apple//DTD PLIST 1.0//EN" "http://www.apple.com/DTDs/PropertyList-1.0.dtd">
<plist version="1.0">
<dict>
	<key>aps-environment</key>
	<string>development</string>
	<key>com.apple.developer.associated-domains</key>
	<array></array>
</dict>
</plist>
`;

/** Passes the device token for push notifications on to the app. */
const pushNotifications = `
    func application(_ application: UIApplication, didRegisterForRemoteNotificationsWithDeviceToken deviceToken: Data) {
        NotificationCenter.default.post(name: .capacitorDidRegisterForRemoteNotifications, object: deviceToken)
    }

    func application(_ application: UIApplication, didFailToRegisterForRemoteNotificationsWithError error: Error) {
        NotificationCenter.default.post(name: .capacitorDidFailToRegisterForRemoteNotifications, object: error)
    }

}
`;

/** Adds what stays the same in all releases. Runs only for new projects. */
export async function completeIos(project, { scheme }) {
  const app = `${project}/App/App`;
  await replaceTexts(`${app}/Info.plist`, { '</dict>\n</plist>': infoPlistEntries(scheme) });
  await replaceTexts(`${app}/AppDelegate.swift`, { '\n}\n': pushNotifications });
  await writeFile(`${app}/App.entitlements`, entitlements);
  const signing = 'CODE_SIGN_STYLE = Automatic;';
  await replaceTexts(`${app}.xcodeproj/project.pbxproj`, {
    [signing]: `CODE_SIGN_ENTITLEMENTS = App/App.entitlements;\n\t\t\t\t${signing}`,
  });
}

/** Updates what can change with each release. */
export async function updateIos(project, { hosts, version, signsInWithApple }) {
  const app = `${project}/App/App`;
  const pages = hosts.map((host) => `<string>applinks:${host}</string>`);
  await setValues(`${app}/App.entitlements`, [
    [
      /(?<=associated-domains<\/key>\s*<array>)(\s*<string>applinks:[^<]*<\/string>)*/,
      pages.join(''),
    ],
    [/(?<!applesignin[^]*)(?=\s*<\/dict>)/, signsInWithApple ? appleSignIn : ''],
  ]);
  await setValues(`${app}.xcodeproj/project.pbxproj`, [
    [/(?<=MARKETING_VERSION = )[^;]*/g, version],
  ]);
}
