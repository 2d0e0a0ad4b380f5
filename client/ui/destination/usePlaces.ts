import { useRecords } from '#client/core/data/useRecords.ts'

// The same search everywhere, so that all who show the places of a workspace share one reading.
const everything = { limit: 5000 }

/** All spaces, folders and lists of a workspace, kept up to date. With `isGiven` nothing is read. */
export function usePlaces(workspaceId?: string, isGiven = false) {
  const search = isGiven ? null : everything
  const options = { workspaceId, isWhole: true }
  const spaces = useRecords('Space', search, options)
  const folders = useRecords('Folder', search, options)
  const lists = useRecords('List', search, options)
  const reads = [spaces, folders, lists]
  const isUnread = ({ records, error }: (typeof reads)[number]) =>
    !!error && !records.length && reads.some(each => !each.error)
  return {
    spaces: spaces.records,
    folders: folders.records,
    lists: lists.records,
    /** Of which there may be some all the same. Without a connection, all are as they were when there was one. */
    unread: { spaces: isUnread(spaces), folders: isUnread(folders), lists: isUnread(lists) },
    isLoading: reads.some(({ isLoading }) => isLoading),
    error: reads.find(({ error }) => error)?.error ?? null,
    reload: () => reads.forEach(({ reload }) => reload()),
  }
}
