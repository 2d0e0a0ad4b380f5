import { fireEvent, render, screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { AttachmentMedia } from '#client/files/shared/player/AttachmentMedia.tsx'

const film = (grant: number) => ({ file_name: 'Tour', file_url: `https://x.org/film?grant=${grant}` })

test('a film whose address has run out plays from a new one, and one that can not be played says so', async () => {
  let grants = 1
  const onUnavailable = vi.fn<() => void>()
  const renew = async () => film(++grants)
  render(<AttachmentMedia file={film(1)} ref={null} isNear renew={renew} onUnavailable={onUnavailable} />)
  const player = screen.getByLabelText('Tour')
  const plays = (grant: number) => vi.waitFor(() => expect(player.getAttribute('src')).toContain(`grant=${grant}`))
  for (const grant of [1, 2, 3]) {
    await plays(grant)
    fireEvent.canPlay(player)
    fireEvent.error(player) // hours later
  }
  await plays(4)
  expect(onUnavailable).not.toHaveBeenCalled()
  fireEvent.error(player)
  expect(onUnavailable).toHaveBeenCalledOnce()
})
