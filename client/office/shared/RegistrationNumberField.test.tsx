import { act, fireEvent, render, screen, waitFor } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { afterEach, expect, test, vi } from 'vitest'
import { RequestError } from '#client/core/http/RequestError.ts'
import type { ServerAnswer } from '#client/core/http/sendByBrowser.ts'
import { organizationApi } from '#client/office/organizationApi.ts'
import { RegistrationNumberField } from '#client/office/shared/RegistrationNumberField.tsx'

afterEach(() => void vi.restoreAllMocks())

const series = ['out', 'in'].map(id => ({
  id,
  name: id,
  prefix: id.toUpperCase(),
  documentKind: '',
  publicEnabled: false,
}))
const fixed = { mode: 'fixed' as const, series_id: 'out', series_ids: ['out'] }

/** A field in a workspace that gives out numbers. */
async function open(registration: object, taskId?: string) {
  vi.spyOn(organizationApi, 'registrationAvailability').mockResolvedValue({
    ready: true,
    setupReady: true,
    code: '',
    series,
  })
  vi.spyOn(organizationApi, 'readRegistration').mockResolvedValue({
    registrations: [],
    record_updated_at: 'then',
    subject: null,
    is_waiting: false,
  })
  const register = vi.spyOn(organizationApi, 'registerRecord')
  const onChange = vi.fn<(value: unknown) => void>()
  const workspaceId = crypto.randomUUID() // each remembers what the server has said
  render(
    <RegistrationNumberField
      field={{ id: 'field', registration }}
      {...{ value: null, onChange, taskId, workspaceId }}
    />,
    {
      wrapper: MemoryRouter,
    },
  )
  await waitFor(() => expect(screen.queryByText('Checking access…')).toBeNull())
  return { register, onChange }
}

const refusal = (status: number) => new RequestError('No', undefined, undefined, { status, data: {} } as ServerAnswer)

test('a refusal says why, and the next press asks anew', async () => {
  const { register } = await open(fixed, 'task')
  const press = () => act(async () => fireEvent.click(screen.getByRole('button', { name: 'Register number' })))
  register.mockRejectedValueOnce(refusal(409))
  await press()
  expect(screen.getByRole('alert')).toBeTruthy()
  const issued = { kind: 'registration_number', number: 'OUT-1405-1000', series_id: 'out' }
  const record = { custom_fields_values: { field: issued } }
  register.mockResolvedValueOnce({ record, registrations: [], record_updated_at: 'now' } as never)
  await press()
  expect(new Set(register.mock.calls.map(([{ __request }]) => __request?.key)).size).toBe(2)
  expect(screen.getByTitle('Read-only official registration number').textContent).toBe('OUT-1405-1000')
})

test('where there is nothing to choose, a new record has its series at once', async () => {
  const { onChange } = await open(fixed)
  expect(onChange).toHaveBeenCalledWith({ series_id: 'out' })
})

test('a series that is gone gives no number, even if there are others', async () => {
  const { onChange } = await open({ ...fixed, series_id: 'gone', series_ids: ['gone'] }, 'task')
  expect(screen.getByText('The series of this field gives you no numbers now.')).toBeTruthy()
  expect(screen.getByRole<HTMLButtonElement>('button', { name: 'Register number' }).disabled).toBe(true)
  expect(onChange).not.toHaveBeenCalled()
})
