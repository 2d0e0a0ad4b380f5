import { fireEvent, render, renderHook, screen, waitFor } from '@testing-library/react'
import { beforeEach, expect, test, vi } from 'vitest'
import { AutomationsContext } from '#client/automations/overview/AutomationsContext.ts'
import { ChosenRules } from '#client/automations/overview/ChosenRules.tsx'
import { useRuleActions } from '#client/automations/overview/useRuleActions.ts'
import type { AutomationRuleItem } from '#common/automations/overview/functions.ts'

type Question = { emphasis: string; description: string; confirmLabel: string }
const { confirm, switchAutomationRules } = vi.hoisted(() => ({
  confirm: vi.fn<(question: Question) => Promise<boolean>>(),
  switchAutomationRules: vi.fn<(input: object) => Promise<object>>(async () => ({})),
}))
vi.mock('#client/ui/kit/useAppDialogs.ts', () => ({ useAppDialogs: () => ({ confirm }) }))
vi.mock('#client/automations/overview/data.ts', () => ({ switchAutomationRules }))

const page = {
  workspaceId: 'garden',
  names: {},
  governance: { canManageWorkspaceRules: true },
  attention: new Map(),
  reload: () => {},
  openRuns: () => {},
  choose: () => {},
}
const rule = (event: string, is_active: boolean, more: object = {}) =>
  ({ id: event, name: event, event, is_active, ...more }) as AutomationRuleItem
const [won, enrolled] = ['crm.deal.stage_changed', 'crm.lead.enrolled']

beforeEach(() => void vi.clearAllMocks())

test.each<[AutomationRuleItem, label: string, asks?: RegExp]>([
  [rule('task.completed', true), 'Pause'],
  [rule('task.completed', false), 'Resume'],
  [rule(enrolled, true), 'Pause'],
  [rule(enrolled, false), 'Resume'],
  [rule(enrolled, false, { draft_json: {} }), 'Publish draft', /^Publish the reviewed draft/],
  [rule(won, true, { draft_json: {} }), 'Disable', /^Scheduled actions will be canceled/],
  [rule(won, false), 'Enable', /^Only new events will run/],
  [rule(won, false, { draft_json: {} }), 'Publish draft', /^Publish the reviewed draft/],
])('%j: %s', async (of, label, asks) => {
  const { result } = renderHook(useRuleActions, {
    wrapper: ({ children }) => (
      <AutomationsContext value={{ ...page, chosen: undefined }}>{children}</AutomationsContext>
    ),
  })
  expect(result.current.toggleLabel(of)).toBe(label)
  confirm.mockResolvedValue(false)
  await result.current.toggle(of)
  const questions = confirm.mock.calls.map(([{ description, confirmLabel }]) => [asks?.test(description), confirmLabel])
  expect(questions).toEqual(asks ? [[true, label]] : [])
  expect(switchAutomationRules).toHaveBeenCalledTimes(asks ? 0 : 1)
})

test('several at once are asked about if some of them end what waits', async () => {
  const all = [rule('task.completed', true), rule(won, true)]
  render(
    <AutomationsContext value={{ ...page, chosen: new Set(all.map(({ id }) => id)) }}>
      <ChosenRules all={all} />
    </AutomationsContext>,
  )
  confirm.mockResolvedValue(true)
  fireEvent.click(screen.getByRole('button', { name: 'Pause' }))
  await waitFor(() => expect(switchAutomationRules).toHaveBeenCalled())
  expect(confirm.mock.calls).toMatchObject([[{ emphasis: won }]])
})
