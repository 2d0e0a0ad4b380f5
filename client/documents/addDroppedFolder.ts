import { entities } from '#client/core/data/entities.ts'
import { createLibraryFolder } from '#client/documents/data.ts'
import { folderTarget, uploadsInto } from '#client/documents/libraryUploads.ts'
import { textIn } from '#client/documents/shared/copy.ts'
import { entriesIn, isFolder, readFile } from '#client/files/shared/entriesIn.ts'
import { uploadFiles } from '#client/files/shared/uploadFiles.tsx'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { toast } from '#client/ui/feedback/toast.ts'

interface MadeFolder {
  id: string
  files: FileSystemEntry[]
}

/**
 * Puts a folder into the library as it is on the device: first all folders, and then the files, each into its own. What is
 * there already under the same name is filled up, so that somebody can drop the folder once more.
 */
export async function addDroppedFolder(dropped: FileSystemDirectoryEntry, workspace_id: string, container: string) {
  const t = textIn()
  const folders: MadeFolder[] = []
  let isWhole = true

  async function make(entry: FileSystemDirectoryEntry, parent_id: string) {
    const { name } = entry
    const [known] = await entities.DocumentFolder.filter({ parent_id, name }, undefined, 1)
    const { id } = known ?? (await createLibraryFolder({ workspace_id, parent_id, name }))
    const files: FileSystemEntry[] = []
    folders.push({ id, files })
    for await (const child of entriesIn(entry)) {
      if (isFolder(child)) await make(child, id)
      else files.push(child)
    }
  }
  async function addAll() {
    await make(dropped, container)
    for (const { id, files } of folders) {
      const read = await Promise.all(files.map(readFile))
      // What does not arrive waits in its folder, and says so.
      if (!(await uploadFiles(uploadsInto(workspace_id, id), read, folderTarget(workspace_id, id)))) isWhole = false
    }
  }
  const isDone = await attempt(addAll, { failed: t('“{0}” was not added as a whole.', dropped.name) })
  if (isDone && isWhole) toast({ title: t('“{0}” is in the library', dropped.name) })
}
