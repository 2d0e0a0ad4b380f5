/*
 * Checks that the names in the metadata, the aliases and the pickers lead to drawings, and that
 * drawn icons carry the right accessibility, class and stroke attributes. The first two tests
 * compare tables of names with the map of components. The others render an icon and read
 * attributes off its element. The last one has to wait, because a named icon shows a placeholder
 * before its drawing.
 */
import { render, screen } from '@testing-library/react'
import { expect, test } from 'vitest'
import { EntityIcon } from '#client/ui/icons/entities/EntityIcon.tsx'
import { iconByName, NamedIcon } from '#client/ui/icons/NamedIcon.tsx'
import { ICON_ALIASES } from '#client/ui/icons/registry/iconAliases.ts'
import { iconLabel, iconPickerEntries, PRODUCT_ICON_NAMES } from '#client/ui/icons/registry/iconCatalogue.ts'
import { ICON_METADATA } from '#client/ui/icons/registry/iconMetadata.ts'
import { productIconName } from '#client/ui/icons/registry/iconNames.ts'
import { ICON_COMPONENTS } from '#client/ui/icons/registry/namedIcons.ts'
import { RiridaFolderOpen } from '#client/ui/icons/RiridaFolderOpen.ts'
import { RiridaPencil } from '#client/ui/icons/RiridaPencil.ts'

/**
 * The `!` only quiets the type checker: without an svg this gives null, and the test fails where
 * the result is first used.
 */
const draw = (icon: React.ReactElement) => render(icon).container.querySelector('svg')!

test('every name that a record may hold has a drawing', () => {
  const keys = Object.keys(ICON_METADATA)
  // A fixed count, so an icon added to or taken from the metadata fails here until the number
  // changes with it.
  expect(keys).toHaveLength(397)
  expect(keys.filter(key => !ICON_COMPONENTS.has(productIconName(key)))).toEqual([])

  const aliases = Object.values(ICON_ALIASES).flatMap(names => names.split(' '))
  // A Set drops repeats, so equal sizes mean that no alias is listed twice. In the map of
  // components a second one would replace the first without a word.
  expect(new Set(aliases).size).toBe(aliases.length)
  expect(aliases.filter(name => !ICON_COMPONENTS.get(name))).toEqual([])
  expect(ICON_COMPONENTS.get('Edit')).toBe(RiridaPencil)

  // Aliases are drawn as well, and an svg without children does not count.
  const { container } = render([...ICON_COMPONENTS].map(([name, Icon]) => <Icon key={name} />))
  expect(container.querySelectorAll('svg:not(:empty)')).toHaveLength(ICON_COMPONENTS.size)
})

test('what can be chosen has a drawing, and a name of its own', () => {
  for (const names of [PRODUCT_ICON_NAMES, iconPickerEntries]) {
    expect(names.filter(name => !ICON_COMPONENTS.has(name))).toEqual([])
    // Two choices with the same Persian label would make the Set smaller than the list.
    expect(new Set(names.map(name => iconLabel(name, 'fa'))).size).toBe(names.length)
  }
})

// Each row has a title, the props, and the attributes to expect, where null means that the
// attribute is absent. At size 48 an absolute stroke goes from 2 to 1; at size 0 it stays 2.
test.each([
  ['decoration', {}, { role: null, 'aria-hidden': 'true' }],
  ['with a title', { title: 'Open' }, { role: 'img', 'aria-hidden': null, 'aria-label': 'Open' }],
  ['with a label', { 'aria-label': 'Open' }, { role: 'img', 'aria-hidden': null, 'aria-label': 'Open' }],
  ['labelled elsewhere', { 'aria-labelledby': 'title' }, { role: 'img', 'aria-hidden': null }],
  ['hidden all the same', { title: 'Open', 'aria-hidden': true }, { role: null, 'aria-hidden': 'true' }],
  ['shown without a label', { 'aria-hidden': false }, { role: 'img', 'aria-hidden': 'false' }],
  ['with classes', { className: 'h-4 w-4' }, { class: 'ririda-icon ririda-icon-folderOpen h-4 w-4' }],
  ['without classes', {}, { class: 'ririda-icon ririda-icon-folderOpen' }],
  ['as thick as ever', { size: 48, absoluteStrokeWidth: true }, { 'stroke-width': '1' }],
  ['without a size', { size: 0, absoluteStrokeWidth: true }, { 'stroke-width': '2' }],
])('an icon %s', (_, props, attributes) => {
  const icon = draw(<RiridaFolderOpen {...props} />)
  // The name stands on both sides so that a failure tells which attribute is wrong.
  for (const [name, value] of Object.entries(attributes)) expect([name, icon.getAttribute(name)]).toEqual([name, value])
})

test('all its lines grow thinner together', () => {
  const [first] = draw(<RiridaFolderOpen strokeWidth={1.5} />).children
  // The expected width is 1.7 * 1.5 / 2 = 1.275: the line has 1.7 at the usual stroke of 2 and
  // shrinks in proportion.
  expect(Number(first!.getAttribute('stroke-width'))).toBeCloseTo((1.7 * 1.5) / 2)
})

test('a named icon keeps its place until it is there, and a name that nobody knows draws something too', async () => {
  const { container } = render(<NamedIcon name="Flag" size={16} title="Urgent" />)
  // Read before the first await, while the placeholder stands there. It needs the final size, or
  // the page would shift when the drawing comes.
  expect(container.firstElementChild!.getAttribute('width')).toBe('16')
  await screen.findByTitle('Urgent')
  expect(container.querySelector('[data-ririda-icon=flag]')!.getAttribute('width')).toBe('16')

  // The fallback depends on who asks: a bare name becomes statusCircle, an entity gets apps.
  const Unknown = iconByName('Gone')
  expect(draw(<Unknown />).dataset.riridaIcon).toBe('statusCircle')
  expect(draw(<EntityIcon entity={{ icon: 'Gone' }} />).dataset.riridaIcon).toBe('apps')
  expect(draw(<EntityIcon entity={{ icon: 'Star' }} />).dataset.riridaIcon).toBe('star')
})
