import { fireEvent, render, screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { AttachmentVideoPlayer } from '#client/files/shared/player/AttachmentVideoPlayer.tsx'

vi.mock('#client/core/access/useHasService.ts', () => ({ useHasService: () => true }))
vi.mock('#client/files/shared/player/findPlayable.ts', () => ({ findPlayable: () => new Promise(() => {}) }))

const boat = { file_name: 'boat.avi', file_url: '/uploads/boat.avi' }

test.each([
  ['somebody has pressed Play before', 1],
  ['nobody has asked for it', 0],
])('a film turns out to be one that the browser does not know, and %s', async (_, presses) => {
  render(<AttachmentVideoPlayer file={boat} fallback="none" />)
  const film = screen.getByLabelText<HTMLVideoElement>('boat.avi')
  if (presses) fireEvent.click(screen.getByRole('button', { name: 'Play' }))
  fireEvent.error(film)
  expect(screen.queryAllByText(/^Preparing the film/)).toHaveLength(presses)
})
