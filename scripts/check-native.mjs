// Checks the generated Xcode and Android projects for settings without which the app would fail only on a phone. Run it
// where `expo prebuild` has run.
import { execSync } from 'node:child_process'
import { existsSync, readdirSync, readFileSync } from 'node:fs'

const read = (file) => (existsSync(file) ? readFileSync(file, 'latin1') : '')
const found = (file, pattern) => [...read(file).matchAll(pattern)].map(([, name]) => name)

function expectThat(isSo, problem) {
  if (isSo) return
  console.error(problem)
  process.exitCode = 1
}

function expectIn(file, ...texts) {
  for (const text of texts) expectThat(read(file).includes(text), `${file} lacks ${text}`)
}

const expectFile = (file) => expectThat(existsSync(file), `${file} is missing`)

const android = 'android/app/src/main'
const manifest = `${android}/AndroidManifest.xml`
const ios = 'ios/Quillory'
const plist = `${ios}/Info.plist`

// Launch: iOS 27 terminates apps that don't use the scene life cycle. Android must not handle an old share again.
expectIn(`${ios}/AppDelegate.swift`, 'ExpoReactNativeFactoryProvider')
expectIn(plist, 'EXExpoAppSceneDelegate')
expectThat(
  /savedInstanceState != null.*\n.*\n\s*super\.onCreate/.test(read(`${android}/java/com/app/quillory/MainActivity.kt`)),
  'MainActivity.kt keeps the intent of a restored task',
)

// The light theme, and the ML Kit model that reads payment cards
expectIn(`${android}/res/values/strings.xml`, 'expo_system_ui_user_interface_style" translatable="false">light<')
expectIn(manifest, '"com.google.mlkit.vision.DEPENDENCIES" android:value="ocr"')

// The upload of source maps to Sentry, which needs SENTRY_ORG and SENTRY_PROJECT
expectIn('android/app/build.gradle', '"sentry.gradle"')
expectIn(`${ios}.xcodeproj/project.pbxproj`, 'sentry-xcode.sh')

// Permissions
expectIn(manifest, 'permission.READ_CONTACTS"/>', 'permission.RECORD_AUDIO"/>', 'permission.USE_BIOMETRIC"/>')
for (const use of ['Camera', 'Contacts', 'FaceID', 'Microphone', 'PhotoLibrary', 'PhotoLibraryAdd'])
  expectThat(new RegExp(`NS${use}UsageDescription</key>\\s*<string>Quillory `).test(read(plist)), `No words for ${use}`)
expectIn(`${ios}/Quillory.entitlements`, 'aps-environment', 'group.com.app.quillory')

// Sounds
for (const tone of readdirSync('src/assets/tones')) {
  expectFile(`${android}/res/raw/${tone}`)
  expectIn(`${ios}.xcodeproj/project.pbxproj`, `${tone} in Resources`)
  expectThat(read(`${ios}/${tone}`).startsWith('\xff\xfb'), `${ios}/${tone} is not the MP3 that its name promises`)
}

// Icons and shortcuts
expectFile(`${android}/res/drawable-xxhdpi/notification_icon.png`)
for (const icon of found('src/device/shortcuts.ts', /iconName: '(\w+)'/g)) {
  expectFile(`${android}/res/mipmap-anydpi-v26/${icon}.xml`)
  expectFile(`${ios}/Images.xcassets/${icon}.imageset`)
}
expectIn(plist, ...found('src/device/shortcuts.ts', /spoken\('(\w+)'/g).map((name) => `com.app.quillory.${name}<`))

// Share targets
expectIn(manifest, 'android.intent.action.SEND"')
expectIn(
  'ios/expo-sharing-extension/Info.plist',
  'SupportsText',
  'SupportsImageWithMaxCount',
  'SupportsFileWithMaxCount',
)

// Our own native modules. If one isn't linked, the app runs without its feature and shows no error.
for (const platform of ['apple', 'android']) {
  const linked = execSync(`npx expo-modules-autolinking resolve --platform ${platform} --json`, { encoding: 'utf8' })
  for (const name of readdirSync('modules')) {
    const { modules = [], appDelegateSubscribers = [] } =
      JSON.parse(read(`modules/${name}/expo-module.config.json`))[platform] ?? {}
    for (const part of [...modules, ...appDelegateSubscribers])
      expectThat(linked.includes(part), `${part} is not linked`)
  }
  if (platform !== 'android') continue
  // Packages aren't listed in expo-module.config.json. Autolinking finds them by their file names.
  for (const name of ['OnceOnlyPackage', 'QuickActionPackage'])
    expectThat(linked.includes(name), `${name} is not linked`)
}

// Our messaging service extends the one of expo-notifications, so both must use the same version of Firebase.
const [firebase] = found('node_modules/expo-notifications/android/build.gradle', /(firebase-messaging:[\d.]+)/g)
expectIn('modules/tone-channel/android/build.gradle', firebase)
