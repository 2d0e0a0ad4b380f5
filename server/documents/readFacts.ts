import { levels } from '#common/access/reach.ts'
import type { InputOf } from '#common/core/functions.ts'
import type { LibraryFacts, readLibraryFacts, readLibraryPath } from '#common/documents/functions.ts'
import { notFound } from '#server/core/errors.ts'
import type { Reading } from '#server/core/feature.ts'
import { findFiles, grantViewing } from '#server/core/files/files.ts'
import { mayReach } from '#server/core/records/belonging.ts'
import { viewingFor } from '#server/documents/openFile.ts'
import { readLine, readSurroundings } from '#server/documents/queries.ts'
import { findOpened } from '#server/documents/sharing/openLinks.ts'

export async function readFacts({ ids }: InputOf<typeof readLibraryFacts>, c: Reading) {
  const rows = await readSurroundings(c.queries, c.caller.workspace, ids)
  const pictures = rows.flatMap(({ picture }) => picture ?? [])
  const files = new Map((await findFiles(c.queries, pictures)).map(file => [file.key, file]))
  const opened = await findOpened(c, ids)
  const facts = rows.flatMap(({ id, author, location, downloadAllowed, picture, ...row }): [string, LibraryFacts][] => {
    const held = levels.findLastIndex(level => mayReach(c.caller, row, level)) + 1
    if (!held) return []
    // Whoever added an item decides about it, as long as they may still change it.
    const rank = held === 3 && author === c.caller.email && row.place !== id ? 4 : held
    const isSeen = location && mayReach(c.caller, location, 'VIEW')
    const file = files.get(picture ?? '')
    return [
      [
        id,
        {
          rank,
          downloadAllowed,
          location: isSeen ? { id: location.id, name: location.name } : undefined,
          picture: file && grantViewing(file, viewingFor(c)),
          isLinked: opened.has(id),
        },
      ],
    ]
  })
  return Object.fromEntries(facts)
}

export async function readPath({ id }: InputOf<typeof readLibraryPath>, c: Reading) {
  const line = await readLine(c.queries, c.caller.workspace, id)
  const seen = line.filter(step => mayReach(c.caller, step, 'VIEW'))
  if (seen.at(-1)?.id !== id) throw notFound()
  return seen.map(({ id, kind, name }) => ({ id, kind, name }))
}
