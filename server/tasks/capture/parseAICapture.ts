import type { InputOf } from '#common/core/functions.ts'
import { isOpenList } from '#common/spaces/putAway.ts'
import type { CaptureProposal, parseAICapture as declared } from '#common/tasks/capture/functions.ts'
import { wrongInput } from '#server/core/errors.ts'
import type { Reading } from '#server/core/feature.ts'
import { readPutAway } from '#server/planning/shared/readPutAway.ts'
import { readCapture } from '#server/tasks/shared/readCapture.ts'

type Context = InputOf<typeof declared>['context_scope']

export async function parseAICapture(
  { workspace_id, text, today, context_scope }: InputOf<typeof declared>,
  c: Reading,
): Promise<CaptureProposal> {
  if (workspace_id !== c.caller.workspace) throw wrongInput('This belongs to another workspace.')
  const putAway = await readPutAway(c)
  const lists = (await c.list('List', { limit: 5000 })).filter(list => isOpenList(list, putAway))
  const { listId, ...proposal } = readCapture(text, { today, lists })
  const wanted = listId ?? findOnlyList(lists, context_scope)
  const isOpen = !!wanted && (await c.holds('List', wanted, 'EDIT'))
  return {
    proposalJson: { ...proposal, ...(isOpen && { listId: wanted }) },
    missingFields: isOpen ? [] : ['listId'],
    sourceRefId: `capture-${crypto.randomUUID()}`,
  }
}

interface Place {
  id: string
  space_id: string
  folder_id?: string | null
}

/** Where a task belongs of which nobody has said it. */
function findOnlyList(lists: readonly Place[], { scope_type, scope_id, default_list_id }: Context) {
  if (lists.some(({ id }) => id === default_list_id)) return default_list_id
  const field = ({ LIST: 'id', FOLDER: 'folder_id', SPACE: 'space_id', WORKSPACE: null } as const)[scope_type]
  const around = lists.filter(list => !field || list[field] === scope_id)
  return around.length === 1 ? around[0]!.id : undefined
}
