import { expect, test } from 'vitest'
import type { RouteAgent, RouteMode, RouteReason } from '#common/crm/sales/routing/records.ts'
import { type AgentState, routeTicket } from '#common/crm/sales/routing/routeTicket.ts'

const now = '2026-03-02T10:00:00.000Z'
const here: AgentState = {
  isThere: true,
  isOnline: true,
  availability: 'AVAILABLE',
  availabilityAt: '2026-03-02T09:00:00.000Z',
  open: 1,
}
const agent: RouteAgent = { email: 'cem', skills: ['Coin unit ', 'Persian'], maxOpen: 2, escalation: false }
const rule = { requiredSkills: ['coin unit'], availabilityMinutes: 120 }

test.for<[string, RouteReason[], Partial<AgentState>, Partial<RouteAgent>?, RouteMode?, string?]>([
  ['is there', [], {}],
  ['has left the CRM', ['CURRENT_CRM_UNAVAILABLE'], { isThere: false }],
  ['has not learnt it', ['SKILLS'], {}, { skills: ['Persian'] }],
  ['is offline', ['OFFLINE'], { isOnline: false }],
  ['has said so long ago', ['STALE_AVAILABILITY'], { availabilityAt: '2026-03-02T07:59:59.000Z' }],
  ['has never said anything', ['STALE_AVAILABILITY'], { availability: 'UNKNOWN', availabilityAt: undefined }],
  ['is busy', [], { availability: 'LIMITED' }],
  ['is away', ['UNAVAILABLE'], { availability: 'UNAVAILABLE' }],
  ['has enough', ['CAPACITY'], { open: 2 }],
  ['has it already', [], {}, {}, 'ASSIGN', 'cem'],
  ['hands it on', ['CURRENT_OWNER'], {}, {}, 'HANDOFF', 'cem'],
  ['takes nothing over', ['ESCALATION'], {}, {}, 'ESCALATE'],
  ['takes over what is too much for others', [], {}, { escalation: true }, 'ESCALATE'],
])('somebody who %s: %j', ([, reasons, state, as = {}, mode = 'ASSIGN', owner = 'ana']) => {
  const states = new Map([['cem', { ...here, ...state }]])
  const result = routeTicket({ ...rule, agents: [{ ...agent, ...as }] }, states, { mode, owner, now })
  expect(result.candidates[0]!.reasons).toEqual(reasons)
  expect(result.selected).toBe(reasons.length ? undefined : 'cem')
})

test('the ticket goes to whom most room is left, and then to whoever has waited longest for one', () => {
  const agents = [
    { ...agent, email: 'ana', maxOpen: 4 }, // 2 of 4
    { ...agent, email: 'ben', maxOpen: 10 }, // 3 of 10
    { ...agent, email: 'cem', maxOpen: 10 }, // 3 of 10
  ]
  const states = new Map<string, AgentState>([
    ['ana', { ...here, open: 2 }],
    ['ben', { ...here, open: 3, lastGotAt: '2026-03-02T09:00:00.000Z' }],
    ['cem', { ...here, open: 3, lastGotAt: '2026-03-02T08:00:00.000Z' }],
  ])
  expect(routeTicket({ ...rule, agents }, states, { mode: 'ASSIGN', owner: '', now }).selected).toBe('cem')
})
