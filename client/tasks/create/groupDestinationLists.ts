import type { RecordOf } from '#common/core/records.ts'
import { foldLetters } from '#common/core/words.ts'
import { compareHierarchyOrder } from '#common/spaces/hierarchyOrder.ts'
import { takesTasks } from '#common/spaces/takesTasks.ts'

export interface ListGroup {
  /** Missing for lists whose space this person does not see. */
  space?: RecordOf<'Space'>
  lists: RecordOf<'List'>[]
}

interface Places {
  spaces: readonly RecordOf<'Space'>[]
  folders: readonly RecordOf<'Folder'>[]
  lists: readonly RecordOf<'List'>[]
}

/** The lists that can take a task, by their spaces and in the order of the sidebar. */
export function groupDestinationLists({ spaces, folders, lists }: Places): ListGroup[] {
  const archived = new Set([...spaces, ...folders].filter(({ is_archived }) => is_archived).map(({ id }) => id))
  const open = lists
    .filter(list => takesTasks(list) && !archived.has(list.space_id) && !archived.has(list.folder_id ?? ''))
    .toSorted(compareHierarchyOrder)
  const shown = spaces.filter(({ id }) => !archived.has(id)).toSorted(compareHierarchyOrder)
  const known = new Set(shown.map(({ id }) => id))
  const loose = open.filter(({ space_id }) => !known.has(space_id))
  const groups: ListGroup[] = shown.map(space => ({
    space,
    lists: open.filter(({ space_id }) => space_id === space.id),
  }))
  return loose.length ? [...groups, { lists: loose }] : groups
}

/** More at once help nobody, and are slow to draw: whoever has that many lists types a letter. */
const MOST_SHOWN = 300

function onlyFirst(groups: readonly ListGroup[]) {
  const shown: ListGroup[] = []
  let room = MOST_SHOWN
  for (const group of groups) {
    if (room <= 0) break
    shown.push({ ...group, lists: group.lists.slice(0, room) })
    room -= group.lists.length
  }
  return shown
}

const has = (name: string, words: string) => foldLetters(name).includes(words)

/** A space whose name fits shows all its lists, and any other only those that fit themselves. */
export function searchListGroups(groups: readonly ListGroup[], query: string) {
  const words = foldLetters(query.trim())
  if (!words) return onlyFirst(groups)
  const found = groups
    .map(group =>
      group.space && has(group.space.name, words)
        ? group
        : { ...group, lists: group.lists.filter(({ name }) => has(name, words)) },
    )
    .filter(({ space, lists }) => lists.length || (space && has(space.name, words)))
  return onlyFirst(found)
}

/** Puts a list before those that were chosen earlier. */
export const withRecentList = (recent: readonly string[], id: string) =>
  [id, ...recent.filter(other => other !== id)].slice(0, 5)
