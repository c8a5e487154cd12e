/*
 * Checks the conversion of hex colours, and that the dark theme in code equals the variables in
 * the style sheet.
 */
import { readFileSync } from 'node:fs'
import { expect, it } from 'vitest'
import { HexColor, hexToColor } from './hex_color'
import { colorProperty, KxTheme } from './kx_theme'

it('turns hex texts with their alpha first into CSS colours', () => {
  // "#FFF" is not CSS shorthand here: it is padded to "00000fff", whose first two digits become
  // the opacity at the end.
  expect(['#45C698', '45c698', '#8045C698', '#FFF'].map(HexColor)).toEqual([
    '#45c698ff',
    '#45c698ff',
    '#45c69880',
    '#000fff00',
  ])
  expect(['#23282D', '#8023282D'].map(hexToColor)).toEqual(['#23282dff', '#23282d80'])
  expect(() => HexColor('red')).toThrow(SyntaxError)
})

it('has the colours that the style sheet begins with', () => {
  const sheet = readFileSync('src/application/style.css', 'utf8')
  for (const [name, color] of Object.entries(KxTheme.darkColors))
    expect(sheet).toContain(`${colorProperty(name)}: ${color};`)
})
