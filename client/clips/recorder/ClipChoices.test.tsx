import { fireEvent, render, screen } from '@testing-library/react'
import { expect, onTestFinished, test, vi } from 'vitest'
import { ClipChoices } from '#client/clips/recorder/ClipChoices.tsx'
import { httpClient } from '#client/core/http/httpClient.ts'
import { type Auth, AuthContext } from '#client/core/session/useAuth.ts'
import type { RecordOf } from '#common/core/records.ts'

test('whoever takes the clips of a folder gets all of them, also the oldest of a large library', async () => {
  const film = { file_url: '/api/uploads/platform/film', duration_ms: 3000 }
  const clips = Array.from({ length: 600 }, (_, at) => ({ ...film, id: `${at}`, name: `Clip ${at}`, folder_id: null }))
  const tour = { ...film, name: 'Tour', folder_id: 'training' }
  const all = [{ ...tour, id: 'new' }, ...clips, { ...tour, id: 'old' }]
  const { transport } = httpClient
  onTestFinished(() => void (httpClient.transport = transport))
  httpClient.transport = async ({ url, data }) => {
    const { planningCursor, limit } = JSON.parse(data)
    const start = Number(planningCursor ?? 0)
    const records = url.includes('ScreenClipFolder') ? [{ id: 'training', name: 'Training' }] : all
    const hasMore = start + limit < records.length
    const rows = records.slice(start, start + limit)
    return { status: 200, data: { rows, hasMore, next: hasMore ? String(start + limit) : null } }
  }
  const onChoose = vi.fn<(clips: readonly RecordOf<'ScreenClip'>[]) => void>()
  render(
    <AuthContext value={{ user: { email: 'ada@x.org' } } as Auth}>
      <ClipChoices workspaceId="studio" onChoose={onChoose} />
    </AuthContext>,
  )
  fireEvent.click(await screen.findByRole('button', { name: /^Training/ }))
  expect(onChoose.mock.lastCall![0].map(({ id }) => id)).toEqual(['new', 'old'])
})
