import { fireEvent, render, screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import type { RuleEditing } from '#client/automations/editor/RuleEditingContext.ts'
import { SampleContextEditor } from '#client/automations/trial/SampleContextEditor.tsx'
import { recordStore } from '#client/core/data/records.ts'
import { httpClient } from '#client/core/http/httpClient.ts'
import { type Auth, AuthContext } from '#client/core/session/useAuth.ts'
import type { EventContext } from '#common/automations/model/event.ts'
import type { TriedRule } from '#common/automations/trial/functions.ts'

test('a rule that is tried on a response speaks of that response', async () => {
  const response = { id: 'sent', form_id: 'enquiry', excerpt: 'Tom Baker', submitted_by: 'tom@example.com' }
  vi.spyOn(httpClient, 'request').mockResolvedValue({ data: [response] })
  recordStore.clear()
  const onChange = vi.fn<(patch: EventContext) => void>()
  const conditions = [{ field: 'form.own_enquiry/budget', op: 'is_not_empty' }]
  const rule = {
    trigger_json: { eventType: 'form.submitted', filtersJson: { formId: 'enquiry' } },
    conditions_json: { operator: 'AND', conditions },
    actions_json: [],
  } as unknown as TriedRule
  const choices = { members: [], formOptions: [{ value: 'enquiry', label: 'Project enquiry' }] }
  render(
    <AuthContext value={{ isLoadingAuth: false } as Auth}>
      <SampleContextEditor
        rule={rule}
        context={{ form_id: 'enquiry', title: 'Form submitted' }}
        onChange={onChange}
        editing={{ choices, optionsByKind: {} } as unknown as RuleEditing}
      />
    </AuthContext>,
  )
  fireEvent.click(screen.getByRole('button', { name: 'Form response' }))
  fireEvent.click(await screen.findByRole('option', { name: /Tom Baker/ }))
  expect(onChange).toHaveBeenCalledWith(
    expect.objectContaining({ response_id: 'sent', title: 'Project enquiry', description: 'Tom Baker' }),
  )
})

test('what another program reports can be said wherever a step writes it', () => {
  const onChange = vi.fn<(patch: EventContext) => void>()
  const rule = {
    trigger_json: { eventType: 'webhook.received', filtersJson: {} },
    conditions_json: null,
    actions_json: [{ type: 'create_task', params: { title: 'Alarm: {{ event.title }}' } }],
  } as unknown as TriedRule
  const editing = { choices: {}, optionsByKind: {} } as unknown as RuleEditing
  render(<SampleContextEditor rule={rule} context={{}} onChange={onChange} editing={editing} />)
  fireEvent.change(screen.getByLabelText('Title'), { target: { value: 'Disk full' } })
  expect(onChange).toHaveBeenCalledWith({ title: 'Disk full' })
  expect(screen.queryByLabelText('Description')).toBeNull()
})
