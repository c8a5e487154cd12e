/*
 * Checks which pictures of other players may be loaded: web addresses and built-in assets stay as
 * they are, a path from the root is put on the server, and the other forms listed give an empty
 * text.
 */
import { expect, test } from 'vitest'
import { settings } from '@/platform/settings'
import { portraitAddress } from './portrait_address'

// Must be set before the first look-up, because each result is remembered.
settings.server = 'https://kelvo.test'

test.each([
  ['https://pictures.test/a.png', 'https://pictures.test/a.png'],
  ['assets/images/chat/profile_placeholder.png', 'assets/images/chat/profile_placeholder.png'],
  ['/data/user/0/x.png', 'https://kelvo.test/data/user/0/x.png'],
  ['assets/../_capacitor_file_/x.png', ''],
  ['file:///sdcard/x.png', ''],
  ['javascript:alert(1)', ''],
  ['x.png', ''],
])('the picture %s of a stranger is loaded from "%s"', (headImg, address) =>
  expect(portraitAddress(headImg)).toBe(address),
)
