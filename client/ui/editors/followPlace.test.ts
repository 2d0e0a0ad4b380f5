import { expect, test } from 'vitest'
import { followPlace } from '#client/ui/editors/followPlace.ts'

const before = 'Two boats leave at six. | Nobody waves. The quay is empty.'

test.each([
  ['behind them', 'Two boats leave at six. | Somebody waves. The quay is full.'],
  ['before them', 'Ten boats and a ferry leave at six. | Nobody waves. The quay is empty.'],
  ['on both sides', 'Ten boats leave at six. | Nobody waves. The quay is full of people.'],
  ['up to them, and far behind', 'Two boats leave at noon| Nobody waves. The quay is full.'],
])('whoever stands in a text stays there when others change it %s', (_, after) => {
  const at = before.indexOf('|')
  expect(followPlace(before.replace('|', ''), after.replace('|', ''), at)).toBe(after.indexOf('|'))
})

test.each([
  ['at the end', 'Boats\nRopes|', 'Ports\nBoats\nRopes|\nSails'],
  ['at the beginning', '|Boats\nRopes', 'Ports\n|Boats\nRopes\nSails'],
])('whoever stands %s of a text stays in their line when others write before and after it', (_, before, after) => {
  const place = followPlace(before.replace('|', ''), after.replace('|', ''), before.indexOf('|'))
  expect(place).toBe(after.indexOf('|'))
})

test('whoever stands in words that are gone stays near them', () => {
  expect(followPlace('Two boats', 'Ten', 6)).toBe(3)
})
