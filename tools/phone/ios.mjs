// Adds what our app needs to the files of an iOS project.
import { copyFile, writeFile } from 'node:fs/promises';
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
	<key>branch_key</key>
	<string></string>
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

/** Tells Branch about links that open the app. */
const branchCalls = {
  'import Capacitor': 'import Capacitor\nimport BranchSDK',
  '// Override point for customization after application launch.':
    'Branch.getInstance().initSession(launchOptions: launchOptions)',
  'return ApplicationDelegateProxy.shared.application(app, open': `Branch.getInstance().application(app, open: url, options: options)
        return ApplicationDelegateProxy.shared.application(app, open`,
  'return ApplicationDelegateProxy.shared.application(application, continue': `Branch.getInstance().continue(userActivity)
        return ApplicationDelegateProxy.shared.application(application, continue`,
};

/** The plug-in only contains Firebase's analytics with this pod. */
const analyticsPod = `# Add your Pods here
  pod 'CapacitorFirebaseAnalytics/Analytics', :path => '../../../node_modules/@capacitor-firebase/analytics'`;

/** Adds a file to the lists in the project, so that it becomes part of the app. */
const firebaseFile = {
  '/* End PBXBuildFile section */': `		F1BA5E0000000000000000B1 /* GoogleService-Info.plist in Resources */ = {isa = PBXBuildFile; fileRef = F1BA5E0000000000000000F1 /* GoogleService-Info.plist */; };
/* End PBXBuildFile section */`,
  '/* End PBXFileReference section */': `		F1BA5E0000000000000000F1 /* GoogleService-Info.plist */ = {isa = PBXFileReference; fileEncoding = 4; lastKnownFileType = text.plist.xml; path = "GoogleService-Info.plist"; sourceTree = "<group>"; };
/* End PBXFileReference section */`,
  '/* capacitor.config.json */,': `/* capacitor.config.json */,
				F1BA5E0000000000000000F1 /* GoogleService-Info.plist */,`,
  '/* capacitor.config.json in Resources */,': `/* capacitor.config.json in Resources */,
				F1BA5E0000000000000000B1 /* GoogleService-Info.plist in Resources */,`,
};

/** Adds what stays the same in all releases. Runs only for new projects. */
export async function completeIos(project, { scheme }) {
  const app = `${project}/App/App`;
  await replaceTexts(`${project}/App/Podfile`, { '# Add your Pods here': analyticsPod });
  await replaceTexts(`${app}/Info.plist`, { '</dict>\n</plist>': infoPlistEntries(scheme) });
  await replaceTexts(`${app}/AppDelegate.swift`, {
    ...branchCalls,
    '\n}\n': pushNotifications,
  });
  await writeFile(`${app}/App.entitlements`, entitlements);
  const signing = 'CODE_SIGN_STYLE = Automatic;';
  await replaceTexts(`${app}.xcodeproj/project.pbxproj`, {
    ...firebaseFile,
    [signing]: `CODE_SIGN_ENTITLEMENTS = App/App.entitlements;\n\t\t\t\t${signing}`,
  });
}

/** Updates what can change with each release. */
export async function updateIos(project, { branchKey, hosts, version, signsInWithApple }) {
  const app = `${project}/App/App`;
  await copyFile(`${project}/../GoogleService-Info.plist`, `${app}/GoogleService-Info.plist`);
  const pages = hosts.map((host) => `<string>applinks:${host}</string>`);
  await setValues(`${app}/App.entitlements`, [
    [
      /(?<=associated-domains<\/key>\s*<array>)(\s*<string>applinks:[^<]*<\/string>)*/,
      pages.join(''),
    ],
    [/(?<!applesignin[^]*)(?=\s*<\/dict>)/, signsInWithApple ? appleSignIn : ''],
  ]);
  await setValues(`${app}/Info.plist`, [[/(?<=branch_key<\/key>\s*<string>)[^<]*/, branchKey]]);
  await setValues(`${app}.xcodeproj/project.pbxproj`, [
    [/(?<=MARKETING_VERSION = )[^;]*/g, version],
  ]);
}
