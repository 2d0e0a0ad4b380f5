import { type EntityChangeEvent, emitEntityChange } from '#client/core/data/changes.ts'
import { invalidateAfterWrite, invalidateAllReads } from '#client/core/data/readInvalidation.ts'
import { fetchFileBlob } from '#client/core/files/downloads.ts'
import { readKey, readThrough } from '#client/core/http/readThrough.ts'
import { type Answer, at, read, readList, send } from '#client/core/services/serviceCalls.ts'
import { getActiveWorkspaceId } from '#client/core/session/sessionStore.ts'
import type { Kind, RecordOf } from '#common/core/records.ts'

/** What partner workspaces share with this one. */
export interface SharedResources {
  spaces: (RecordOf<'Space'> & { interaction_access: unknown })[]
}

export interface Listing {
  /** Only what a list shows of them. */
  summary?: boolean
  /** Tells apart lists that are read for different reasons. */
  [reason: string]: unknown
  timeout?: number
}

/** Open views read the interaction again, and learn what has happened to it. */
function announceInteractionChange(happened: string, answer: Answer | undefined, id: string | null = null) {
  const interactionId = (answer?.id as string | undefined) ?? id
  const workspaceId = getActiveWorkspaceId() || null
  const action = happened as EntityChangeEvent['action']
  emitEntityChange('Interaction' as Kind, action, null, interactionId, { workspaceId })
  return answer
}

/** A step in the life of an interaction, which changes what the workspaces see of each other. */
const step = (path: string, happened: string, method: 'POST' | 'PATCH' = 'POST') =>
  async function takeStep(id: string, terms?: object) {
    const answer = await send(method, at`/interactions/${id}/` + path, terms)
    invalidateAllReads()
    return announceInteractionChange(happened, answer, id)
  }

const messageAt = (id: string, threadId: string, messageId: string) =>
  at`/interactions/${id}/threads/${threadId}/messages/${messageId}`

/** What a workspace has agreed with its partners and branches, what they share, and what they write to each other. */
export const interactions = {
  resources: (workspaceId: string) =>
    readThrough(
      `read:interaction-resources:${workspaceId}`,
      signal => read<SharedResources>('/interactions/resources', { workspace_id: workspaceId }, { signal }),
      { ttlMs: 30_000 },
    ),
  /** Everybody who reaches a record, also from the workspace of a partner. */
  resourcePeople: (entity: string, id: string) =>
    read<{ members: { email: string; full_name?: string; avatar_url?: string }[] }>('/interactions/resource-people', {
      entity,
      id,
    }),

  getSettings: (workspace_id: string) => read('/interactions/settings/current', { workspace_id }),
  async updateSettings(settings?: object) {
    const answer = await send('PATCH', '/interactions/settings/current', settings)
    invalidateAllReads()
    return answer
  },
  searchWorkspaces: (workspace_id: string, query: string) =>
    readList('/interactions/workspaces/search', { workspace_id, query }),
  searchSettingsWorkspaces: (workspace_id: string, query: string) =>
    readList('/interactions/settings/workspaces/search', { workspace_id, query }),

  list: (workspace_id: string, { timeout = 30_000, summary = false, ...reason }: Listing = {}) =>
    readThrough(readKey('read:interactions:list', workspace_id, { summary, ...reason }), signal =>
      readList('/interactions', { workspace_id, summary: summary ? 'true' : undefined }, { signal, timeout }),
    ),
  get: (id: string) => read(at`/interactions/${id}`),
  async create(terms?: object) {
    const answer = await send('POST', '/interactions', terms)
    invalidateAllReads()
    return announceInteractionChange('created', answer)
  },
  counter: step('counter', 'countered'),
  accept: step('accept', 'activated'),
  decline: step('decline', 'declined'),
  resubmit: step('resubmit', 'resubmitted'),
  withdraw: step('withdraw', 'withdrawn'),
  suspend: step('suspend', 'suspended'),
  resume: step('resume', 'resumed'),
  terminate: step('terminate', 'terminated'),
  updateAppearance: step('appearance', 'updated', 'PATCH'),
  replaceParticipants: (id: string, participants?: object) =>
    send('PUT', at`/interactions/${id}/participants`, participants),
  updatePreferences: (id: string, preferences?: object) =>
    send('PATCH', at`/interactions/${id}/preferences`, preferences),

  createContainer: (id: string, container?: object) => send('POST', at`/interactions/${id}/containers`, container),
  async moveFolderIn(id: string, folder?: object) {
    const answer = await send('POST', at`/interactions/${id}/folders/move-in`, folder)
    for (const kind of ['Folder', 'List', 'Task']) invalidateAfterWrite(kind)
    return announceInteractionChange('updated', answer, id)
  },
  updateContainer: (id: string, containerId: string, patch?: object) =>
    send('PATCH', at`/interactions/${id}/containers/${containerId}`, patch),
  reorderContainers: (id: string, order?: object) => send('PUT', at`/interactions/${id}/containers/reorder`, order),
  archiveContainer: (id: string, containerId: string, reason?: object) =>
    send('POST', at`/interactions/${id}/containers/${containerId}/archive`, reason),
  restoreContainer: (id: string, containerId: string, reason?: object) =>
    send('POST', at`/interactions/${id}/containers/${containerId}/restore`, reason),
  deleteContainer: (id: string, containerId: string, workspaceId?: string) =>
    send(
      'DELETE',
      at`/interactions/${id}/containers/${containerId}` + (workspaceId ? at`?workspace_id=${workspaceId}` : ''),
    ),
  updateContainerAccess: (id: string, containerId: string, access?: object) =>
    send('PUT', at`/interactions/${id}/containers/${containerId}/access`, access),
  shareTask: (id: string, task?: object) => send('POST', at`/interactions/${id}/tasks`, task),
  updateSharedTask: (id: string, taskId: string, patch?: object) =>
    send('PATCH', at`/interactions/${id}/tasks/${taskId}`, patch),

  /** Only our own servers learn who asks: the address stands in what a partner has sent. */
  downloadAttachment: (address: string) => fetchFileBlob(address),

  listThreads: (id: string) => readList(at`/interactions/${id}/threads`),
  createDirectMessage: (id: string, user_email: string) =>
    send('POST', at`/interactions/${id}/direct-messages`, { user_email }),
  listMessages: (id: string, threadId: string, before = '') =>
    readList(at`/interactions/${id}/threads/${threadId}/messages`, { before: before || undefined }),
  sendMessage: (id: string, threadId: string, message?: object) =>
    send('POST', at`/interactions/${id}/threads/${threadId}/messages`, message),
  editMessage: (id: string, threadId: string, messageId: string, patch?: object) =>
    send('PATCH', messageAt(id, threadId, messageId), patch),
  deleteMessage: (id: string, threadId: string, messageId: string) =>
    send('DELETE', messageAt(id, threadId, messageId)),
  toggleReaction: (id: string, threadId: string, messageId: string, emoji: string) =>
    send('POST', `${messageAt(id, threadId, messageId)}/reactions`, { emoji }),
  setMessagePinned: (id: string, threadId: string, messageId: string, isPinned: boolean) =>
    send('POST', `${messageAt(id, threadId, messageId)}/pin`, { is_pinned: isPinned }),
  markThreadRead: (id: string, threadId: string, last_read_message_id = '') =>
    send(
      'POST',
      at`/interactions/${id}/threads/${threadId}/read`,
      last_read_message_id ? { last_read_message_id } : {},
    ),
}
