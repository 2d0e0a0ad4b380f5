/*
 * Checks which pins `findChangedPins` reports as changed, with a book in which the same pin stands
 * on two pages. A new title or another question comes back with a revision; a new size, a new pin
 * or a widget of an app gives an empty list.
 */
import { expect, test } from 'vitest'
import { findChangedPins } from '#client/dashboards/simple/findChangedPins.ts'

const size = { width: 1, height: 1 }
const pin = { ...size, id: 'pin-1', title: 'Late', report: { status: 'overdue' } }
const pageWith = (id: string, ...widgets: (typeof pin)[]) => ({ id, title: id, hidden: false, widgets })
const book = { scope: 'dashboard-quay', revision: 3, pages: [pageWith('home', pin), pageWith('Monday', pin)] }

test('a pin that is renamed, and one that asks something else, become so on all pages', () => {
  const known = { book, records: [], workspaceId: 'quay' }
  const renamed = { ...pin, title: 'Too late' }
  expect(findChangedPins([renamed], known)).toEqual([{ value: renamed, revision: 0 }])
  // Once a record for the pin exists, it is compared instead of the book, and its revision 2 comes
  // back where the book alone gave 0.
  const records = [{ scope: 'saved-report-quay:pin-1', revision: 2, value: renamed }]
  const other = { ...renamed, report: { status: 'open' } }
  expect(findChangedPins([other], { ...known, records })).toEqual([{ value: other, revision: 2 }])
})

test('another size, a new pin and a widget of an app are nothing to other pages', () => {
  // Neither `pin-2` nor `clock` stands in the book, so there is no earlier form from which they
  // could differ.
  const widgets = [
    { ...pin, width: 3 },
    { ...pin, id: 'pin-2', title: 'New' },
    { ...size, id: 'clock', title: 'Home' },
  ]
  expect(findChangedPins(widgets, { book, records: [], workspaceId: 'quay' })).toEqual([])
})
