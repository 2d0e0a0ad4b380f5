import { fireEvent, render, screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { ProcessTest } from '#client/automations/process/ProcessTest.tsx'
import { recordStore } from '#client/core/data/records.ts'
import { httpClient } from '#client/core/http/httpClient.ts'
import type { PublishedProcess } from '#common/automations/process/functions.ts'
import { createFormElement } from '#common/forms/formElements.ts'

test.each(['NUMBER', 'MONEY'] as const)(
  'somebody tries a process that decides by a field of the kind %s',
  async kind => {
    const price = createFormElement(kind, 'Price')
    const pages = [{ id: 'page', title: '', elements: [price] }]
    const schema_json = { title: 'Purchase', pages, settings: { automationAmountField: price.id } }
    const version = { id: 'first', form_id: 'purchase', schema_json }
    vi.spyOn(httpClient, 'request').mockResolvedValue({ data: version })
    recordStore.clear()
    const process = {
      rule: { process_form_id: 'purchase', actions_json: [] },
      forms: [{ id: 'purchase', current_version_id: 'first' }],
    } as unknown as PublishedProcess
    const onAmount = vi.fn<(amount: number | null) => void>()
    render(<ProcessTest process={process} lists={[]} onAmount={onAmount} />)
    fireEvent.change(await screen.findByRole('textbox', { name: 'Price' }), { target: { value: '1500' } })
    fireEvent.click(screen.getByRole('button', { name: 'Submit test form' }))
    await vi.waitFor(() => expect(onAmount).toHaveBeenCalledWith(1500))
  },
)
