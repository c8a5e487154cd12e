// Builds the app and lets Capacitor make or refresh the native project below android/.
import { spawnSync } from 'node:child_process'
import { cpSync, existsSync, readdirSync, readFileSync, writeFileSync } from 'node:fs'

const run = (command, args) => spawnSync(command, args, { stdio: 'inherit' }).status === 0
const end = (text) => {
  console.error(text)
  process.exit(1)
}

/** The web view for outside pages logs their addresses, which can log a player in. Here its log goes nowhere. */
function quieten(folder) {
  for (const name of readdirSync(folder)) {
    const source = readFileSync(`${folder}/${name}`, 'utf8')
    writeFileSync(`${folder}/${name}`, source.replace('import android.util.Log;\n', ''))
  }
  cpSync('scripts/silent/Log.java', `${folder}/Log.java`)
}

const server = process.env.VITE_SERVER
if (!server || /^(?!https:)\w+:\/\//.test(server))
  end("Set VITE_SERVER to the https address of the operator's server, for example https://api.example.com")
if (!server.includes('://')) process.env.VITE_SERVER = `https://${server}`
if (!run('npx', ['vite', 'build', '--logLevel', 'warn'])) process.exit(1)

// Capacitor's command line needs a newer Node than the rest.
const capacitor = (command) =>
  run('npx', ['-y', '-p', 'node@24', '-p', '@capacitor/cli@9.1.0', '-c', `cap ${command} android`])
if (!capacitor(existsSync('android') ? 'sync' : 'add')) process.exit(1)

// What the app adds to it: the manifest, its look, and plug-ins of its own.
cpSync('scripts/native', 'android/app/src/main', { recursive: true })
quieten('node_modules/@capgo/capacitor-inappbrowser/android/src/main/java/ee/forgr/capacitor_inappbrowser')
const { version } = JSON.parse(readFileSync('package.json', 'utf8'))
const values = {
  applicationId: `"${process.env.VITE_APPLICATION_ID || 'com.nimbra.game'}"`,
  versionName: `"${version}"`,
  versionCode: version.split('.').reduce((code, part) => code * 100 + Number(part), 0),
}
const gradle = 'android/app/build.gradle'
let build = readFileSync(gradle, 'utf8')
for (const [name, value] of Object.entries(values))
  build = build.replace(new RegExp(`^( *${name}) .*`, 'm'), `$1 ${value}`)
writeFileSync(gradle, build)

const missing = [
  !process.env.ANDROID_HOME && !process.env.ANDROID_SDK_ROOT && 'the Android SDK (ANDROID_HOME)',
  spawnSync('java', ['-version']).status !== 0 && 'a JDK, version 21 or later',
].filter(Boolean)
if (missing.length)
  end(`The native project is ready in android/. To build the package, install ${missing.join(' and ')}.`)
console.log('Build the package with: cd android && ./gradlew assembleRelease')
