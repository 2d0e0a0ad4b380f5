import { act, render, screen } from '@testing-library/react'
import { expect, test } from 'vitest'
import { languageStore } from '#client/core/text/languageStore.ts'
import { statusPillDescriptor } from '#client/ui/status/statusPillDescriptor.ts'
import { StatusProgressCircle } from '#client/ui/status/StatusProgressCircle.tsx'

test('a ring says which status it stands for, and how far that is, in the language of the person', () => {
  render(
    <>
      <StatusProgressCircle status={{ value: 'in_progress', progress: 33.4 }} />
      <StatusProgressCircle status={{ name: 'Shipped', group: 'done', progress: 10 }} />
    </>,
  )
  const labels = () => screen.getAllByRole('img').map(ring => ring.getAttribute('aria-label'))
  expect(labels()).toEqual(['In Progress: 33%', 'Shipped: complete'])
  act(() => languageStore.setLanguage('fa'))
  const [persian] = labels()
  act(() => languageStore.setLanguage('en'))
  expect(persian).toBe('در حال انجام: ۳۳٪')
})

test.each([
  ['task', 'To Do', 'neutral', 'Yapılacak'],
  ['remote', 'Host-Ready', 'remote', 'Sunucu Hazır'],
  ['vault', 'due soon', 'warning', 'Yaklaşan'],
  ['meeting', 'Postponed', 'neutral', 'Postponed'],
  ['meeting', '', 'neutral', 'Nötr'],
] as const)('of a %s, "%s" is %s and reads "%s"', (domain, status, tone, label) => {
  expect(statusPillDescriptor(domain, status, 'tr')).toEqual({ tone, label })
})
