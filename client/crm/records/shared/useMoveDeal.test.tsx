import { fireEvent, render, screen, waitFor } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { httpClient } from '#client/core/http/httpClient.ts'
import { useMoveDeal } from '#client/crm/records/shared/useMoveDeal.tsx'
import { Toaster } from '#client/ui/feedback/Toaster.tsx'
import type { RecordOf } from '#common/core/records.ts'

const deal = { id: 'roof', title: 'Roof', stage_id: 'offer' } as RecordOf<'CrmRecord'>
const lost = { id: 'lost', name: 'Lost', key: 'lost', category: 'LOST', probability: 0 } as const

function Deal() {
  const move = useMoveDeal()
  return <button onClick={() => void move(deal, lost)}>Lose it</button>
}

test('whoever loses a deal can say why, or take it back', async () => {
  const asked = vi.spyOn(httpClient, 'request').mockResolvedValue({ data: { data: {} } })
  const saved = () => asked.mock.calls.flatMap(([{ url, data }]) => (url?.includes('saveRecord') ? [data] : []))
  render(
    <>
      <Deal />
      <Toaster />
    </>,
  )
  fireEvent.click(screen.getByText('Lose it'))
  const reason = await screen.findByRole('textbox', { name: 'Why was it lost?' })
  expect(reason).toHaveProperty('maxLength', 2000) // longer ones are refused
  fireEvent.change(reason, { target: { value: ' Too dear ' } })
  fireEvent.blur(reason)
  await waitFor(() => expect(saved()).toHaveLength(2))
  expect(saved()).toMatchObject([{ stage_id: 'lost' }, { record_id: 'roof', close_reason: 'Too dear' }])

  fireEvent.click(screen.getByText('Lose it'))
  fireEvent.click((await screen.findAllByRole('button', { name: 'Undo' }))[0]!)
  await waitFor(() => expect(saved().at(-1)).toMatchObject({ record_id: 'roof', stage_id: 'offer', takes_back: true }))
})
