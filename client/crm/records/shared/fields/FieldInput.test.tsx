import { fireEvent, render, screen } from '@testing-library/react'
import { useState } from 'react'
import { MemoryRouter } from 'react-router'
import { expect, test, vi } from 'vitest'
import { httpClient } from '#client/core/http/httpClient.ts'
import { FieldInput } from '#client/crm/records/shared/fields/FieldInput.tsx'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'
import type { CrmField } from '#common/crm/records/fields.ts'

const fields: CrmField[] = [
  { name: 'budget', title: ['Budget', 'بودجه', 'Bütçe'], type: 'money', uses: ['typed'] },
  { name: 'seats', title: ['Seats', 'صندلی', 'Koltuk'], type: 'number', uses: ['typed'] },
  { name: 'spent', title: ['Spent', 'خرید', 'Harcama'], type: 'price', uses: ['typed'] },
  { name: 'is_urgent', title: ['Urgent', 'فوری', 'Acil'], type: 'flag', uses: ['typed'] },
]

test('each field takes what somebody types under its own name', () => {
  vi.spyOn(httpClient, 'request').mockReturnValue(new Promise(() => {}))
  let typed = {}
  function Form() {
    const [values, setValues] = useState<object>({
      amount: '10',
      currency: 'TRY',
      budget: '',
      seats: '',
      spent: '',
      is_urgent: '',
    })
    typed = values
    return fields.map(field => (
      <FieldInput
        key={field.name}
        field={field}
        values={values}
        onChange={changes => setValues({ ...values, ...changes })}
      />
    ))
  }
  render(<Form />, { wrapper: MemoryRouter })
  fireEvent.change(screen.getByLabelText('Budget'), { target: { value: '1,250.5' } })
  fireEvent.change(screen.getByLabelText('Seats'), { target: { value: '12' } })
  fireEvent.change(screen.getByLabelText('Amount'), { target: { value: '45' } })
  fireEvent.click(screen.getByLabelText('Urgent'))
  const spent = { amount: '45', currency: 'TRY', unit: 'MAJOR' }
  expect(typed).toEqual({ amount: '10', currency: 'TRY', budget: '1250.5', seats: 12, spent, is_urgent: true })
})

test.each([
  ['Budget', '1.250,50', '1,250.50'],
  ['Seats', 'many', '12'],
])('nothing is saved while “%s” is marked as wrong', async (label, wrong, right) => {
  vi.spyOn(httpClient, 'request').mockReturnValue(new Promise(() => {}))
  const save = vi.fn<() => void>()
  function Dialog() {
    const [values, setValues] = useState<object>({ currency: 'EUR', budget: '', seats: '' })
    return (
      <FormDialog title="Deal" saveLabel="Save" save={save} onClose={() => {}}>
        {fields.map(field => (
          <FieldInput
            key={field.name}
            field={field}
            values={values}
            onChange={changes => setValues({ ...values, ...changes })}
          />
        ))}
      </FormDialog>
    )
  }
  render(<Dialog />, { wrapper: MemoryRouter })
  const field = screen.getByLabelText(label)
  const saveWith = (value: string) => {
    fireEvent.change(field, { target: { value } })
    fireEvent.click(screen.getByRole('button', { name: 'Save' }))
  }
  saveWith(wrong)
  expect(save).not.toHaveBeenCalled()
  expect(document.activeElement).toBe(field)
  saveWith(right)
  expect(save).toHaveBeenCalledTimes(1)
})

test('a new price is in the currency that its field holds elsewhere', async () => {
  vi.spyOn(httpClient, 'request').mockImplementation(async ({ url }) => ({
    data: url.includes('findUsualCurrency') ? { data: { currency: 'TRY' } } : [{ id: 'lamp', currency: 'EUR' }],
  }))
  const own = { id: 'balance', schema: { target: 'CUSTOMER' } } as CrmField['own']
  const onChange = vi.fn<(changes: object) => void>()
  render(<FieldInput field={{ ...fields[2]!, name: 'own_balance', own }} values={{}} onChange={onChange} />, {
    wrapper: MemoryRouter,
  })
  await screen.findByText(/TRY|Turkish lira/i)
  fireEvent.change(screen.getByLabelText('Amount'), { target: { value: '45' } })
  expect(onChange).toHaveBeenCalledWith({ own_balance: { amount: '45', currency: 'TRY', unit: 'MAJOR' } })
})
