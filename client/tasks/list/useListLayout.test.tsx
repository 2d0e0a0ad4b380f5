import { renderHook } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { expect, test } from 'vitest'
import { useListLayout } from '#client/tasks/list/useListLayout.ts'
import { normalizeViewPreferences } from '#common/tasks/viewPreferences.ts'

test.each([
  ['/', 'board'],
  ['/?view=gantt', 'gantt'],
  ['/?view=list', undefined],
  ['/?view=nonsense', 'board'],
])('the address %s shows a list as it says, or else as it is kept', (address, shown) => {
  const { result } = renderHook(() => useListLayout(normalizeViewPreferences({ viewType: 'board' }), () => {}), {
    wrapper: ({ children }) => <MemoryRouter initialEntries={[address]}>{children}</MemoryRouter>,
  })
  expect(result.current[0]?.key).toBe(shown)
})
