import { playwright } from '@vitest/browser-playwright'
import { defineConfig, mergeConfig } from 'vitest/config'
import { findChromium } from './build/chromium.js'
import vite from './vite.config.ts'

export default mergeConfig(
  vite,
  defineConfig({
    test: {
      projects: [
        {
          extends: true,
          test: {
            name: 'logic',
            include: ['{src,operator,build}/**/*.test.ts'],
            environment: 'node',
            // If Vitest intercepts the console, a text that is logged at the very end of a file fails the whole run.
            disableConsoleIntercept: true,
            setupFiles: ['tests/timeouts.ts'],
            testTimeout: 30_000,
            retry: process.env.CI ? 1 : 0,
          },
        },
        {
          extends: true,
          test: {
            name: 'views',
            include: ['src/**/*.view.ts'],
            setupFiles: ['tests/timeouts.ts', 'tests/views_setup.ts'],
            testTimeout: 30_000,
            expect: { poll: { timeout: 15_000 } },
            retry: process.env.CI ? 1 : 0,
            // The projects run one after the other: next to so many browsers, the flow tests would be too slow.
            sequence: { groupOrder: 1 },
            maxWorkers: 4,
            browser: {
              enabled: true,
              // If the port is taken by another run, Vitest uses the next one.
              api: { port: 63315, strictPort: false },
              headless: true,
              screenshotFailures: false,
              provider: playwright({
                launchOptions: { executablePath: findChromium() },
                contextOptions: {
                  hasTouch: true,
                  isMobile: true,
                  deviceScaleFactor: 2,
                  reducedMotion: 'reduce',
                },
              }),
              instances: [{ browser: 'chromium', viewport: { width: 375, height: 812 } }],
            },
          },
        },
        {
          extends: true,
          test: {
            name: 'flows',
            include: ['tests/flows/*.ts'],
            environment: 'node',
            globalSetup: ['tests/flows_setup.ts'],
            testTimeout: 120_000,
            hookTimeout: 60_000,
            expect: { poll: { timeout: 30_000 } },
            retry: process.env.CI ? 1 : 0,
            sequence: { groupOrder: 2 },
            maxWorkers: 3,
          },
        },
      ],
    },
  }),
)
