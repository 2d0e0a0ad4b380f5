/*
 * Opens the dialog with stored settings that name a line the panel no longer has, switches
 * receiving off, saves, and checks the body of the request.
 */
import { fireEvent, render, screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { httpClient } from '#client/core/http/httpClient.ts'
import ReceivingDialog from '#client/crm/messaging/panels/ReceivingDialog.tsx'
import type { RecordOf } from '#common/core/records.ts'

test('receiving can be switched off once the account has lost one of its numbers', async () => {
  // Answers in place of the network and records the call, so that the body can be read afterwards.
  const request = vi.spyOn(httpClient, 'request').mockResolvedValue({ data: { data: {} } })
  // Without verifiedAt the checkbox would be disabled and unticked from the start, and the click
  // would prove nothing.
  const panel = { id: 'panel', name: 'Desk', provider: 'FARAPAYAMAK', senderLines: ['3000'], verifiedAt: '2026-03-07' }
  const settings = { id: 'receiving', enabled: true, lines: ['2000', '3000'], revision: 4, imported: 0 }
  render(
    <ReceivingDialog
      panel={panel as RecordOf<'SmsPanel'>}
      settings={settings as unknown as RecordOf<'ReceivingSettings'>}
      onClose={() => {}}
    />,
  )
  fireEvent.click(screen.getByRole('checkbox', { name: 'Enable automatic receiving' }))
  fireEvent.click(screen.getByRole('button', { name: 'Save receiving' }))
  await vi.waitFor(() => expect(request).toHaveBeenCalled())
  // '2000' is gone because it is missing from senderLines, and the stored revision is passed on
  // unchanged. Switching off needs no consent, so the test never ticks the second checkbox.
  expect(request.mock.lastCall?.[0].data).toMatchObject({ enabled: false, lines: ['3000'], revision: 4 })
})
