/*
 * Checks how people get to a template: first through the rendered TemplateCenter, with its opening
 * cards, its search and its two buttons, and then through findTemplates alone. Both work on the
 * real built-in catalogue, so renaming, adding or reordering templates there can change the
 * expected ids and counts.
 */
import { fireEvent, render, screen, within } from '@testing-library/react'
import { expect, test } from 'vitest'
import { findTemplates } from '#client/templates/findTemplates.ts'
import { TemplateCenter } from '#client/templates/TemplateCenter.tsx'
import { catalogueItems } from '#common/templates/catalogue.ts'

/**
 * Looks the cards up anew at each call, since the list changes between steps. Searching within the
 * named list keeps buttons such as Clear filters out of the result.
 */
const cards = () => within(screen.getByRole('list', { name: 'Templates' })).queryAllByRole('button')

test('people see a template of each kind of work first, then all, or what they search for', () => {
  render(<TemplateCenter kind="list" onSelect={() => {}} />)
  const ids = cards().map(card => card.dataset.templateId)
  expect(ids).toEqual(['software', 'projects', 'marketing', 'sales', 'design', 'social'].map(id => `list/${id}`))

  // The search goes over all lists of the catalogue, not just the six cards on show: software-1
  // was not among them.
  const search = screen.getByRole('searchbox')
  fireEvent.change(search, { target: { value: 'bug tracker' } })
  expect(cards().map(card => card.dataset.templateId)).toEqual(['list/software-1'])
  expect(fireEvent.keyDown(search, { key: 'Enter' })).toBe(false) // else the form around it would be sent

  // A search without matches brings up Clear filters. Pressing it empties the search and returns
  // to the first six cards, and so Show all appears with the full count of 27.
  fireEvent.change(search, { target: { value: 'no such thing' } })
  fireEvent.click(screen.getByRole('button', { name: 'Clear filters' }))
  fireEvent.click(screen.getByRole('button', { name: 'Show all (27)' }))
  expect(cards()).toHaveLength(27)
})

// Each row holds a kind, a search and the ids expected for it. The words need not be in the
// template's own name, because its tasks, examples and lists are searched too.
test.for([
  ['workspace', 'Regression tests', ['software']],
  ['space', 'reproduce the bug', ['software']],
  ['list', 'board bug', ['software-1']],
] as const)('a %s is found by what lies in it: %s', ([kind, search, ids]) => {
  expect(findTemplates(catalogueItems(kind, 'en'), { search }, 'en').map(({ id }) => id)).toEqual(ids)
})
