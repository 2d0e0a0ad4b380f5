/*
 * Checks searching and grouping against the real catalogue, so a changed label, keyword or group
 * in the metadata can fail a case here just as a changed score can.
 */
import { expect, test } from 'vitest'
import { groupIcons, PRODUCT_ICON_NAMES, searchIcons } from '#client/ui/icons/registry/iconCatalogue.ts'

test.each([
  ['the words of its name', 'open folder', 'RiridaFolderOpen'],
  ['a name that records keep', 'ShoppingCart', 'RiridaCart'],
  ['a keyword', 'magnifier', 'RiridaSearch'],
  ['Persian', 'پوشه باز', 'RiridaFolderOpen'],
  ['Persian from an Arabic keyboard', 'كاميون', 'RiridaTruck'],
  ['Turkish', 'şimşek', 'RiridaZap'],
  ['Turkish capitals', 'İŞ AKIŞI', 'RiridaWorkflow'],
  ['a label before all others', 'home', 'RiridaHome'],
])('an icon is found by %s', (_, query, name) => {
  // `RiridaZap` is not among PRODUCT_ICON_NAMES, so it is added for the Turkish case.
  expect(searchIcons([...PRODUCT_ICON_NAMES, 'RiridaZap'], query)[0]).toBe(name)
})

test('every word has to fit, and without words all icons stay in order', () => {
  // "folder" alone would find icons, but "banana" fits no term of theirs, which scores -1 and
  // drops them.
  expect(searchIcons(PRODUCT_ICON_NAMES, 'folder banana')).toEqual([])
  expect(searchIcons(PRODUCT_ICON_NAMES, '  ')).toEqual(PRODUCT_ICON_NAMES)
  expect(searchIcons(['Star', 'Heart'], '', ['Star'])).toEqual(['Heart'])
})

test('groups keep the order of work, and sort all else as the language does', () => {
  // "Unknown" has no metadata and so lands in no group, and groups without names are left out.
  const names = ['RiridaStatusCheck', 'RiridaSun', 'RiridaStatusCircle', 'RiridaHeart', 'Unknown']
  expect(groupIcons(names, 'en')).toEqual([
    { id: 'workflow', label: 'Workflow states', names: ['RiridaStatusCircle', 'RiridaStatusCheck'] },
    { id: 'symbols', label: 'Symbols & organization', names: ['RiridaHeart', 'RiridaSun'] },
  ])
})
