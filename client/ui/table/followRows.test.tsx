/*
 * Walks the focus through three rows with the arrow keys and compares the text of what has it
 * after each. The steps form one path: each starts where the last one ended, so none can be moved
 * or taken out alone.
 */
import { fireEvent, render, screen } from '@testing-library/react'
import { expect, test } from 'vitest'
import { followRows } from '#client/ui/table/followRows.ts'

test('arrows lead from value to value along a row and down a column, past what nobody can change', () => {
  // A row without an owner keeps a bare `span` there, so that the size stays in the same column.
  const row = (title: string, owner: string | null, size: string) => (
    <div className="row-table-row">
      <div className="row-table-name">
        <button type="button" className="row-table-ring">
          {`${title}?`}
        </button>
        <a href="#task" className="row-table-title">
          {title}
        </a>
      </div>
      {owner ? <button type="button">{owner}</button> : <span />}
      <span>To do</span>
      <button type="button">{size}</button>
    </div>
  )
  render(
    <div {...followRows}>
      {row('Tent', 'Ada', 'Large')}
      {row('Stove', null, 'Small')}
      {row('Lamp', 'Bea', 'Tiny')}
    </div>,
  )
  screen.getByText('Tent').focus()
  // Down from Ada passes Stove, which has no owner to change, and lands on Bea.
  const way = ['Right Ada', 'Down Bea', 'Right Tiny', 'Up Small', 'Left Stove', 'Up Tent']
  // The second Left finds nothing before the ring, so the focus stays.
  const back = ['Left Tent?', 'Down Stove?', 'Left Stove?', 'Right Stove']
  for (const step of [...way, ...back]) {
    const [key, place] = step.split(' ')
    fireEvent.keyDown(document.activeElement!, { key: `Arrow${key}` })
    expect({ step, place: document.activeElement?.textContent }).toEqual({ step, place })
  }
})
