/*
 * Follows four blocks through `WithEmptyBlocks`: where each stands at first, and how the fold
 * reacts when one of them is filled.
 */
import { fireEvent, render, screen } from '@testing-library/react'
import { expect, test } from 'vitest'
import { RecordBlock } from '#client/crm/records/shared/RecordBlock.tsx'
import { WithEmptyBlocks } from '#client/crm/records/shared/WithEmptyBlocks.tsx'

test('what holds nothing is folded under its names, but for what people begin every day, and unfolds when something comes', () => {
  const page = (file?: string) => (
    <WithEmptyBlocks>
      <RecordBlock title="Files" actions={<button>Add a file</button>}>
        {file && <p>{file}</p>}
      </RecordBlock>
      <RecordBlock title="Emails" isDaily actions={<button>New email</button>} />
      <RecordBlock title="Deals">
        <p>Roof</p>
      </RecordBlock>
      <RecordBlock title="Surveys" />
    </WithEmptyBlocks>
  )
  const { rerender, container } = render(page())
  const fold = screen.getByText('Nothing here yet: Files, Surveys').closest('details')!
  expect(fold.open).toBe(false)
  expect(fold.contains(screen.getByText('Add a file'))).toBe(true)
  expect(fold.contains(screen.getByText('New email'))).toBe(false)
  // Emails comes before Files although it is written after it: the daily place stands above the
  // fold. Within the fold the order of the page holds.
  expect([...container.querySelectorAll('h2')].map(title => title.textContent)).toEqual([
    'Deals',
    'Emails',
    'Files',
    'Surveys',
  ])

  rerender(page('Offer.pdf'))
  // Files stays inside the fold when it gets something, so the fold has to open to show it.
  expect(fold.open).toBe(true)
  // Whoever folds it again has the last word.
  fold.open = false
  // The event lets `onToggle` take the closing over as a choice.
  fireEvent(fold, new Event('toggle'))
  rerender(page('Offer 2.pdf'))
  // Files was filled already, so another file does not count as something new.
  expect(fold.open).toBe(false)
})
