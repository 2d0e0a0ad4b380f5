import { toFile } from '#client/clips/public/toFile.ts'
import { clipShares } from '#client/core/data/publicReads.ts'

/** A shared clip as it is now: the addresses of its film open it for some time only. */
export async function readAgain(token: string, id: string, publicUrl: string) {
  const { items } = await clipShares.get(token, { publicUrl })
  const item = items.find(each => each.id === id)
  if (!item) throw new Error('This video link is not available.')
  return toFile(item)
}
