// What our app needs in the files of a new iOS project.
import { writeFile } from 'node:fs/promises';
import { complete } from './complete.mjs';

const whyLocation = 'Mornvale finds restaurants near you, and checks you in when you arrive.';

const facts = (scheme) => `	<key>NSLocationWhenInUseUsageDescription</key>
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

/** Push messages, links to the web site that open the app, and Apple's sign-in where it is offered. */
const rights = ({ hosts, signsInWithApple }) => `<?xml version="1.0" encoding="UTF-8"?>
<!DOCTYPE plist PUBLIC "-//Apple//DTD PLIST 1.0//EN" "http://www.apple.com/DTDs/PropertyList-1.0.dtd">
<plist version="1.0">
<dict>
	<key>aps-environment</key>
	<string>development</string>
	<key>com.apple.developer.associated-domains</key>
	<array>${hosts.map((host) => `<string>applinks:${host}</string>`).join('')}</array>${signsInWithApple ? appleSignIn : ''}
</dict>
</plist>
`;

/** Without them the app never learns under which address push messages reach the phone. */
const pushMessages = `
    func application(_ application: UIApplication, didRegisterForRemoteNotificationsWithDeviceToken deviceToken: Data) {
        NotificationCenter.default.post(name: .capacitorDidRegisterForRemoteNotifications, object: deviceToken)
    }

    func application(_ application: UIApplication, didFailToRegisterForRemoteNotificationsWithError error: Error) {
        NotificationCenter.default.post(name: .capacitorDidFailToRegisterForRemoteNotifications, object: error)
    }

}
`;

export async function completeIos(project, links) {
  await complete(`${project}/App/Info.plist`, { '</dict>\n</plist>': facts(links.scheme) });
  await complete(`${project}/App/AppDelegate.swift`, { '\n}\n': pushMessages });
  await writeFile(`${project}/App/App.entitlements`, rights(links));
  const signing = 'CODE_SIGN_STYLE = Automatic;';
  await complete(`${project}/App.xcodeproj/project.pbxproj`, {
    [signing]: `CODE_SIGN_ENTITLEMENTS = App/App.entitlements;\n\t\t\t\t${signing}`,
  });
}
