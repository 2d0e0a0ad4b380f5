import { expect, test } from 'vitest'
import type { ConnectionFilter } from '#client/interactions/hub/ConnectionHub.tsx'
import { expiresAt } from '#client/interactions/hub/expiry.ts'
import { findConnections } from '#client/interactions/hub/findConnections.ts'
import { interactionAddress } from '#client/interactions/interactionAddress.ts'
import { partnerOf } from '#client/interactions/partnerOf.ts'
import { normalizeInteractionSettings } from '#client/interactions/settings/normalizeInteractionSettings.ts'
import type { Interaction } from '#common/interactions/functions.ts'

const connection = (name: string, status: string, partner: string, can_respond = false) =>
  ({
    name,
    status,
    sender_workspace: { id: 'own', name: 'Studio' },
    receiver_workspace: { id: partner, name: partner },
    capabilities: { can_respond },
  }) as Interaction
const connections = [
  connection('Fair', 'ACTIVE', 'Blue Quay'),
  connection('Press', 'PENDING', 'Printers'),
  connection('Boats', 'COUNTERED', 'Harbour', true),
  connection('Old', 'ENDED', 'İzmir Mill'),
]

test.for([
  ['all', '', 'Boats Fair Press Old'],
  ['active', '', 'Fair'],
  ['requests', '', 'Boats Press'],
  ['all', '  quay ', 'Fair'],
  ['all', 'BOATS', 'Boats'],
  ['all', 'izmir', 'Old'],
  ['requests', 'mill', ''],
] as const)('among %s connections "%s" finds: %s', ([filter, search, names]) => {
  const wanted = { workspaceId: 'own', filter: filter satisfies ConnectionFilter, search } as const
  expect(
    findConnections(connections, wanted)
      .map(({ name }) => name)
      .join(' '),
  ).toBe(names)
})

const at = (address: string) => new URL(address, 'https://work.example')
test.for([
  [undefined, '/Home', { interaction: '7' }, '/Interactions?interaction=7'],
  ['/MyTasks', '/MyTasks?tab=all#now', { interaction: '7' }, '/MyTasks?tab=all&interaction=7#now'],
  [undefined, '/Interactions?interaction=7&interaction_tab=people', {}, '/Interactions'],
  [
    '/WorkspaceSettings?section=interactions',
    '/WorkspaceSettings?section=interactions',
    { interaction: '7', tab: 'people' },
    '/WorkspaceSettings?section=interactions&interaction=7&interaction_tab=people',
  ],
] as const)('on %s, coming from %s, a connection opens at its address', ([surface, here, chosen, address]) => {
  expect(interactionAddress(surface, at(here), chosen)).toBe(address)
})

test('a request expires at the end of its last day, or never', () => {
  const now = new Date('2026-03-01T10:00')
  expect(expiresAt('NEVER', '2026-03-05', now)).toBeNull()
  expect(expiresAt('CUSTOM', '', now)).toBeNull()
  expect(expiresAt('7', '', now)).toBe(new Date('2026-03-08T23:59:59.999').toISOString())
  expect(expiresAt('CUSTOM', '2026-03-05', now)).toBe(new Date('2026-03-05T23:59:59.999').toISOString())
})

test.for([
  [{}, [true, true, true], []],
  [{ receive_requests: false, receiveRequests: true }, [true, false, true], []],
  [{ searchable: false, defaultFullInteraction: false, blockedWorkspaceIds: ['a'] }, [false, true, false], ['a']],
  [{ blocked_workspace_ids: ['b'], blockedWorkspaceIds: ['a'] }, [true, true, true], ['b']],
] as const)('settings are read under either name: %o', ([stored, switches, blocked]) => {
  const settings = normalizeInteractionSettings(stored)
  expect([settings.searchable, settings.receiveRequests, settings.defaultFullInteraction]).toEqual(switches)
  expect(settings.blockedWorkspaceIds).toEqual(blocked)
})

test('a workspace that is gone is still named by what both have shared', () => {
  expect(partnerOf(connection('Fair', 'ENDED', 'Blue Quay'), 'own').name).toBe('Blue Quay')
  expect(partnerOf(connection('Fair', 'ENDED', ''), 'own').name).toBe('Fair')
})
