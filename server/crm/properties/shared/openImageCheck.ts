import { readFile } from 'node:fs/promises'
import { IMAGE_TYPES, MOST_IMAGE_BYTES, type ProductImage } from '#common/crm/properties/propertyTypes.ts'
import type { Changing } from '#server/core/feature.ts'
import { findFile } from '#server/core/files/files.ts'
import { openAttachments } from '#server/core/files/namedFiles.ts'
import { openPicture } from '#server/core/files/openPicture.ts'
import { pathOfFile } from '#server/core/files/openStoredFile.ts'
import { personOf } from '#server/core/personOf.ts'
import type { Settings } from '#server/core/settings.ts'
import { imageUnfit, referenceClosed } from '#server/crm/properties/errors.ts'

const MOST_PIXELS = 16_000_000

/**
 * The picture of a product lies among the files of a task. It has to be there, open to whoever chooses it, and a still picture of a
 * common sort: what its name says counts for nothing.
 */
export const openImageCheck =
  ({ DATA_DIR }: Settings) =>
  async ({ task_id, id }: Pick<ProductImage, 'task_id' | 'id'>, c: Changing): Promise<ProductImage> => {
    const [task] = await c.list('Task', { query: { id: task_id } })
    const files = task ? await openAttachments<Partial<ProductImage>>(c, task) : []
    const file = files.find(each => each.id === id)
    const address = file?.file_url ?? ''
    const path = pathOfFile(DATA_DIR, address)
    const stored = path && (await findFile(c.queries, path.slice(-64)))
    if (!stored) throw referenceClosed()
    if (!IMAGE_TYPES.includes(stored.type) || stored.size > MOST_IMAGE_BYTES) throw imageUnfit()
    const {
      width,
      height,
      pages = 1,
    } = await openPicture(personOf(c), await readFile(path), MOST_PIXELS)
      .then(picture => picture.metadata())
      .catch(() => ({ width: 0, height: 0, pages: 0 }))
    if (!width || !height || width * height > MOST_PIXELS || pages > 1) throw imageUnfit()
    const { name: file_name, type: file_type, size, sha256 } = stored
    return { task_id, id, file_url: address, file_name, file_type, size, sha256 }
  }
