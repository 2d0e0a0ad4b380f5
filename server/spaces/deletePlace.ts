import type { InputOf } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'
import type * as functions from '#common/spaces/functions.ts'
import { isFormList } from '#common/spaces/isFormList.ts'
import type { Changing, Reading } from '#server/core/feature.ts'
import { handOnFields } from '#server/fields/shared/handOnFields.ts'
import { countResponses } from '#server/forms/shared/countResponses.ts'
import { endRequests } from '#server/forms/shared/endRequests.ts'
import { countClosed, tellOwners } from '#server/spaces/shared/privateWithin.ts'

type Place = InputOf<typeof functions.deletePlace>

const all = { limit: 10_000 }
const holders = { Space: 'space_id', Folder: 'folder_id', List: 'id' } as const

const listsIn = ({ asSystem }: Pick<Reading, 'asSystem'>, { kind, id }: Place) =>
  asSystem.list('List', { query: { [holders[kind]]: id }, ...all })

async function formsIn({ asSystem }: Pick<Reading, 'asSystem'>, lists: RecordOf<'List'>[]) {
  const target_list_id = lists.filter(isFormList).map(({ id }) => id)
  if (!target_list_id.length) return []
  return (await asSystem.list('Form', { query: { target_list_id }, projection: 'row', ...all })).map(({ id }) => id)
}

export async function countLost(place: Place, c: Reading) {
  const forms = await formsIn(c, await listsIn(c, place))
  const answers = forms.length ? await countResponses(c, forms) : { responses: 0, requests: 0 }
  return { ...(await countClosed(c, place.id)), ...answers }
}

export async function deletePlace(place: Place, c: Changing) {
  const { kind, id } = place
  const lists = await listsIn(c, place)
  await handOnFields(c, lists)
  // Nobody has to fill in what is gone, and nothing waits for it.
  const forms = await formsIn(c, lists)
  if (forms.length) await endRequests(c, forms)
  await tellOwners(c, await c.get(kind, id))
  await c.remove(kind, id)
  return { id }
}
