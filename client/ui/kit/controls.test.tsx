/*
 * Renders controls of the kit in a test DOM and checks what a person or a screen reader meets
 * there: roles, names, focus, and the callbacks that run. The tests share nothing; one renders its
 * own control, finds it by role, text or class, and fires events straight at it.
 */
import { fireEvent, render, screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { AppSegmentedControl } from '#client/ui/kit/AppSegmentedControl.tsx'
import { Avatar, AvatarImage } from '#client/ui/kit/Avatar.tsx'
import { Badge } from '#client/ui/kit/Badge.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { EmptyState } from '#client/ui/kit/EmptyState.tsx'

// '1,25' has only two digits after its comma, so it has to stay plain text, while '1,250+' is a
// number.
test.each([
  ['1,250+', true],
  ['۱٬۲۵۰', true],
  ['99+', true],
  ['3 days', false],
  ['1,25', false],
])('a badge that says %s shows a number: %s', (text, isNumber) => {
  const { container } = render(<Badge>{text}</Badge>)
  expect(!!container.querySelector('.rd-badge-number')).toBe(isNumber)
})

test('an empty page says what its module says, and each text can be given', () => {
  const { rerender } = render(<EmptyState emptyKey="vault" title="No cards" />)
  screen.getByRole('status', { name: 'No cards' })
  screen.getByText('Store a password, card, or secure note when you need it.')
  // The table of texts has no entry for the calendar, so the heading expected here is the Persian
  // title of the tasks.
  rerender(<EmptyState emptyKey="calendar" language="fa" />)
  screen.getByRole('heading', { name: 'فضای کارتان آرام است.' })
  rerender(<EmptyState />)
  expect(screen.queryByRole('heading')).toBeNull()
})

test('a segment says how much is in it, also nothing, and tells of a click on the chosen one', () => {
  const onValueChange = vi.fn<(value: string) => void>()
  const options = [
    { value: 'open', label: 'Open', count: 18 },
    { value: 'late', label: 'Late', count: 0 },
  ]
  render(<AppSegmentedControl value="late" onValueChange={onValueChange} options={options} />)
  // The name has to hold the 0: a count that is only shown when truthy would leave just 'Late'.
  fireEvent.click(screen.getByRole('tab', { name: 'Late 0', selected: true }))
  // The chosen segment is the last one, so ArrowRight goes round to the first and reports 'open'.
  fireEvent.keyDown(screen.getByRole('tab', { name: 'Late 0' }), { key: 'ArrowRight' })
  expect(onValueChange.mock.calls).toEqual([['late'], ['open']])
})

test('a busy button submits nothing, and keeps the focus', () => {
  const onSubmit = vi.fn<() => void>()
  const form = (busy: boolean) => (
    <form onSubmit={onSubmit}>
      <Button busy={busy}>Save</Button>
    </form>
  )
  const { rerender } = render(form(false))
  screen.getByRole('button').focus()
  // React keeps the same button element here, so the focus it got while idle stays unless being
  // busy takes it away.
  rerender(form(true))
  fireEvent.click(document.activeElement!)
  expect(document.activeElement!.textContent).toBe('Save')
  expect(onSubmit).not.toHaveBeenCalled()
})

test('the picture of a person that could not be loaded is tried again once the connection is back', () => {
  render(
    <Avatar>
      <AvatarImage src="/ada.png" alt="Ada" />
    </Avatar>,
  )
  const picture = screen.getByAltText('Ada')
  // Each round ends with the picture visible again, so the second event has to bring it back by
  // itself.
  for (const comesBack of ['online', 'pageshow']) {
    fireEvent.error(picture)
    expect(picture.hidden).toBe(true)
    fireEvent(window, new Event(comesBack))
    expect(picture.hidden).toBe(false)
  }
})
