// Installs what a fresh clone lacks. Runs before every command, so it needs nothing but Node itself.
import { spawnSync } from 'node:child_process'
import { existsSync, statSync } from 'node:fs'
import { findChromium } from '../build/chromium.js'

/**
 * Counts as failed when the command can't start or is killed by a signal, since `status` is then
 * null. Windows needs the shell because npm and npx are batch files there.
 */
function run(command, ...args) {
  console.log(`> ${command} ${args.join(' ')}`)
  const { status } = spawnSync(command, args, { stdio: 'inherit', shell: process.platform === 'win32' })
  return status === 0
}

const installed = 'node_modules/.package-lock.json'
// npm rewrites this file when it installs, so an older one means that the lock file has changed
// since.
if (!existsSync(installed) || statSync(installed).mtimeMs < statSync('package-lock.json').mtimeMs)
  if (!run('npm', 'ci', '--loglevel', 'error')) process.exit(1)

if (process.argv[2] === 'browser' && !findChromium()) {
  // Imported only here, because the package may have been missing until the step above.
  const { chromium } = await import('playwright')
  const debian = process.getuid?.() === 0 && existsSync('/usr/bin/apt-get')
  // Stops at the first success; apt-get needs root.
  const there =
    existsSync(chromium.executablePath()) ||
    (debian && run('apt-get', 'update', '-qq') && run('apt-get', 'install', '-y', '-qq', 'chromium')) ||
    run('npx', 'playwright', 'install', 'chromium')
  if (!there) {
    console.error('No Chromium found. Install one, or name it in the setting CHROMIUM.')
    process.exit(1)
  }
}
