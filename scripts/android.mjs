// Builds the app, and lets Capacitor create or update the native project in android/.
import { spawnSync } from 'node:child_process'
import { cpSync, existsSync, readdirSync, readFileSync, writeFileSync } from 'node:fs'

const run = (command, args) => spawnSync(command, args, { stdio: 'inherit' }).status === 0
const end = (text) => {
  console.error(text)
  process.exit(1)
}

const edit = (file, change) => writeFileSync(file, change(readFileSync(file, 'utf8')))

/** Replaces a text in all files that contain it. Fails if there is none, unless an earlier run has replaced it. */
function replace(files, from, to) {
  const holds = files.filter((file) =>
    [from, to].some((text) => readFileSync(file, 'utf8').split(text).length > 1),
  )
  if (!holds.length)
    end(
      `Nothing to replace in ${files[0] ?? 'the plug-ins'}: "${from}". Look what the package does in its place.`,
    )
  for (const file of holds) edit(file, (source) => source.replaceAll(from, to))
}

/**
 * Changes the web view for outside pages. It no longer logs their addresses, which can log a player in. A page that
 * crashes it doesn't end the app. And OutsidePagesPlugin may override how it is created.
 */
function adaptWebView(folder) {
  const files = readdirSync(folder).map((name) => `${folder}/${name}`)
  replace(files, 'import android.util.Log;', 'import ee.forgr.capacitor_inappbrowser.Log;')
  replace(files, 'new WebViewClient()', 'new LastingClient()')
  replace(files, 'private WebViewDialog createManagedDialog', 'protected WebViewDialog createManagedDialog')
  cpSync('scripts/in_app_browser', folder, { recursive: true })
  // Whoever gets the package has a right to the changed source. `licenses.txt` says where it is.
  cpSync(folder, 'android/app/src/main/assets/inappbrowser_source', { recursive: true })
}

/** Adapts older plug-ins to the Gradle version that Capacitor needs. */
function adaptPlugins() {
  const settings = readFileSync('android/capacitor.settings.gradle', 'utf8')
  const builds = Array.from(
    settings.matchAll(/'\.\.\/(node_modules.+)'/g),
    ([, folder]) => `${folder}/build.gradle`,
  )
  // Newer plug-ins don't have this line.
  replace(builds, '  targetSdkVersion ', '  // targetSdkVersion ')
  for (const build of builds) {
    replace([build], 'compileSdkVersion =', 'compileSdk =')
    replace([build], 'project.hasProperty', 'rootProject.hasProperty')
  }
}

/** The `VITE_…` settings that the app uses but nobody has set. */
function unsetSettings() {
  const names = readFileSync('src/platform/settings.ts', 'utf8').match(/VITE_\w+/g)
  return [...new Set(names)].filter((name) => !process.env[name] && name !== 'VITE_APPLICATION_ID')
}

const server = process.env.VITE_SERVER
if (!server || /^(?!https:)\w+:\/\//.test(server))
  end("Set VITE_SERVER to the https address of the operator's server, for example https://api.example.com")
if (!server.includes('://')) process.env.VITE_SERVER = `https://${server}`
if (unsetSettings().length)
  console.warn(
    `Not set, so that the app looks for it on that server or does without: ${unsetSettings().join(', ')}`,
  )
if (!run('npx', ['vite', 'build', '--logLevel', 'warn'])) process.exit(1)

// Capacitor's command line needs a newer Node than the rest.
const packages = ['-y', '--loglevel', 'error', '-p', 'node@24', '-p', '@capacitor/cli@9.1.0']
const capacitor = (command) => run('npx', [...packages, '-c', `cap ${command} android`])
if (!capacitor(existsSync('android') ? 'sync' : 'add')) process.exit(1)

// Adds the app's own files: the manifest, icons and plug-ins.
cpSync('scripts/native', 'android/app/src/main', { recursive: true })
adaptPlugins()
adaptWebView(
  'node_modules/@capgo/capacitor-inappbrowser/android/src/main/java/ee/forgr/capacitor_inappbrowser',
)
const { version } = JSON.parse(readFileSync('package.json', 'utf8'))
const values = {
  applicationId: `"${process.env.VITE_APPLICATION_ID || 'com.nimbra.game'}"`,
  versionName: `"${version}"`,
  versionCode: version.split('.').reduce((code, part) => code * 100 + Number(part), 0),
}
for (const [name, value] of Object.entries(values))
  replace(['android/app/build.gradle'], new RegExp(`^( *${name}) .*`, 'gm'), `$1 ${value}`)

// Gradle uses the same Java. The plug-ins only work with version 21.
const java = process.env.JAVA_HOME ? `${process.env.JAVA_HOME}/bin/java` : 'java'
const [, jdk] = /version "(\d+)/.exec(spawnSync(java, ['-version'], { encoding: 'utf8' }).stderr) ?? []
const missing = [
  !process.env.ANDROID_HOME && !process.env.ANDROID_SDK_ROOT && 'the Android SDK (ANDROID_HOME)',
  jdk !== '21' && 'the JDK 21',
].filter(Boolean)
if (missing.length)
  end(`The native project is ready in android/. To build the package, install ${missing.join(' and ')}.`)
console.log(`Build the package, and sign it. Phones take only newer versions that have the same key, which is made once:
  keytool -genkeypair -keyalg RSA -validity 10000 -keystore YOUR.keystore
  (cd android && ./gradlew assembleRelease)
  zipalign 4 android/app/build/outputs/apk/release/app-release-unsigned.apk kelvo.apk
  apksigner sign --ks YOUR.keystore kelvo.apk
The last two lie in the SDK's build-tools.`)
