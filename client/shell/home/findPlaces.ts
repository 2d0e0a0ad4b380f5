import type { SpaceContents } from '#client/spaces/shared/arrangePlaces.ts'
import { lookFor, wordsOf } from '#common/core/words.ts'

type Lists = SpaceContents['lists']

interface Places {
  spaces: readonly SpaceContents[]
  /** Those whose space the person does not see. */
  shared: Lists
}

/**
 * What has these words in its name, and the lists in which a task has them. A space or folder that is found brings all that
 * lies in it.
 */
export function findPlaces({ spaces, shared }: Places, words: string, withTask: ReadonlySet<string>) {
  const fits = lookFor(words)
  const isNamed = ({ name }: { name: string }) => fits(wordsOf(name))
  const among = (lists: Lists) => lists.filter(list => isNamed(list) || withTask.has(list.id))
  const found = spaces.flatMap(contents => {
    if (isNamed(contents.space)) return contents
    const lists = among(contents.lists)
    const folders = contents.folders.flatMap(each => {
      if (isNamed(each.folder)) return each
      const inFolder = among(each.lists)
      return inFolder.length ? { ...each, lists: inFolder } : []
    })
    return lists.length || folders.length ? { ...contents, folders, lists } : []
  })
  return { spaces: found, shared: among(shared) }
}
