import { expect, test } from 'vitest'
import {
  accessibleActionColors,
  contrastTextColor,
  mixColors,
  normalizeAccentHex,
  parseHexColor,
  readableTextOnAccent,
  relativeBrightness,
} from '#client/ui/theme/colors.ts'

test.each([
  ['an accent is written in one way', normalizeAccentHex(' #ff6b3d '), '#FF6B3D'],
  ['an accent has six digits', normalizeAccentHex('#abc'), '#6D4AFF'],
  ['a word is no accent', normalizeAccentHex('orange', '#000000'), '#000000'],
  ['what is no colour reads as the ember', parseHexColor('#abc'), { r: 255, g: 107, b: 61 }],
  ['colours meet half-way', mixColors('#000000', '#FFFFFF'), '#808080'],
  ['ink stands on the ember', readableTextOnAccent('#FF6B3D'), '#111827'],
  ['ink stands on white', contrastTextColor('#FFFFFF'), '#111827'],
  ['white stands on black', contrastTextColor('#000000'), '#FFFFFF'],
  ['black stands where ink is too light', contrastTextColor('#7A7A7A'), '#000000'],
])('%s', (_, result, expected) => expect(result).toEqual(expected))

test('white words can be read on every action colour', () => {
  for (const color of ['#FF6B3D', '#FACC15', '#60A5FA', '#14B8A6', '#000000']) {
    const { primary, primaryHover } = accessibleActionColors(color)
    for (const ground of [primary, primaryHover])
      expect(1.05 / (relativeBrightness(ground) + 0.05)).toBeGreaterThanOrEqual(5.5)
  }
})
