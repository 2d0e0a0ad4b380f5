import { expect, test } from 'vitest'
import { changeUnit, logoutPolicyForm, readMinutes, type TypedTime } from '#client/platform/logout/logoutPolicyForm.ts'
import { defaultLogoutPolicy, type LogoutPolicy } from '#common/platform/logoutPolicy.ts'

test('a policy is shown in the units in which it was saved', () => {
  const policy: LogoutPolicy = { desktopMinutes: 90, desktopUnit: 'hours', mobileDays: 14, mobileUnit: 'weeks' }
  const form = logoutPolicyForm(policy, 'en')
  expect(form).toEqual({ desktop: { value: '1.5', unit: 'hours' }, mobile: { value: '2', unit: 'weeks' } })
  expect(changeUnit(form.desktop, 'minutes', 'en')).toEqual({ value: '90', unit: 'minutes' })
  expect(logoutPolicyForm(policy, 'fa').desktop.value).toBe('۱٫۵')
  const odd = { ...defaultLogoutPolicy, desktopUnit: 'moons', mobileUnit: 'moons' } as unknown as LogoutPolicy
  expect(logoutPolicyForm(odd, 'en')).toMatchObject({ desktop: { unit: 'minutes' }, mobile: { unit: 'days' } })
})

test.for<[TypedTime['value'], TypedTime['unit'], number | undefined]>([
  ['1', 'minutes', 1],
  ['0.5', 'minutes', undefined],
  [String(1 / 1440), 'days', 1],
  ['۱٫۵', 'hours', 90],
  ['4.285714285714286', 'weeks', 43_200],
  ['4.3', 'weeks', undefined],
  ['', 'days', undefined],
  ['soon', 'days', undefined],
])('%s %s', ([value, unit, minutes]) => {
  expect(readMinutes({ value, unit }, 'en')).toBe(minutes)
})
