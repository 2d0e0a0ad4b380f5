import { inWorkspace } from '#common/core/inWorkspace.ts'
import type { RecordOf } from '#common/core/records.ts'

type Item = Pick<RecordOf<'InboxItem'>, 'id' | 'url' | 'source_workspace_id'>

/** Where what a notification tells of stands. What has no other place, such as an invitation, is answered on its own page. */
export const placeOf = ({ id, url }: Item) => (url === '/Inbox' ? `/InboxItem?item_id=${encodeURIComponent(id)}` : url)

/** The same as a link, which opens it in its workspace. */
export function linkOf(item: Item) {
  const place = placeOf(item)
  return place && inWorkspace(place, item.source_workspace_id)
}
