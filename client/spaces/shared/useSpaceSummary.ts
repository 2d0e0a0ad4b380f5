import { useText } from '#client/spaces/copy.ts'
import type { SpaceContents } from '#client/spaces/shared/arrangePlaces.ts'
import type { Counts } from '#common/core/search.ts'

/** "3 lists · 12 open tasks": how much there is in a space. The tasks are missing as long as nobody has counted. */
export function useSpaceSummary(openTasks: Counts | undefined) {
  const t = useText()
  return ({ folders, lists }: Pick<SpaceContents, 'folders' | 'lists'>) => {
    const all = [...lists, ...folders.flatMap(folder => folder.lists)]
    const count = all.length === 1 ? t('1 list') : t('{0} lists', all.length)
    if (!openTasks || !all.length) return count
    const open = all.reduce((sum, { id }) => sum + (openTasks[id] ?? 0), 0)
    return `${count} · ${open === 1 ? t('1 open task') : t('{0} open tasks', open)}`
  }
}
