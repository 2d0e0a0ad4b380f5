import { fireEvent, render, screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { useLateLayer } from '#client/ui/kit/useLateLayer.ts'

test('a menu that arrives after somebody has turned to something else stays closed, and opens when asked again', async () => {
  let arrive = () => {}
  const loading = new Promise<void>(resolve => (arrive = resolve))
  function Late() {
    const { isLoaded, openSoon, layer } = useLateLayer(() => loading)
    return (
      <button type="button" onClick={openSoon}>
        {isLoaded && layer.open ? 'open' : isLoaded ? 'closed' : 'waiting'}
      </button>
    )
  }
  render(<Late />)
  fireEvent.click(screen.getByRole('button'))
  fireEvent.pointerDown(screen.getByRole('button')) // impatient
  fireEvent.keyDown(document.body, { key: 'Escape' })
  arrive()
  await vi.waitFor(() => screen.getByText('closed'))
  fireEvent.click(screen.getByRole('button'))
  expect(await screen.findByText('open')).toBeTruthy()
})
