import { rememberFileHandle } from '#client/files/saved/fileHandles.ts'
import { isFolder } from '#client/files/shared/entriesIn.ts'

// Turns what people drop or paste into files that can be uploaded.

const MOST_BYTES = 100 * 2 ** 20
const MOST_ENTRIES = 1000

const imageExtensions: Record<string, string | undefined> = {
  'image/jpeg': 'jpg',
  'image/svg+xml': 'svg',
}

const fileItems = ({ items }: DataTransfer) => [...(items ?? [])].filter(({ kind }) => kind?.toLowerCase() === 'file')
/** Only some browsers say where a dropped file lies. */
type FileItem = DataTransferItem & { getAsFileSystemHandle?: () => Promise<FileSystemHandle | null> }
const filesOf = (items: DataTransferItem[]) => items.flatMap(item => item.getAsFile() ?? [])

/** Whether somebody drags files, and not a text or a task. While they drag, browsers do not say which. */
export function hasDroppedFiles(transfer?: DataTransfer | null) {
  if (!transfer) return false
  const types = [...(transfer.types ?? [])].map(type => type.toLowerCase())
  const isNamed = types.includes('files') || types.includes('application/x-moz-file')
  return isNamed || !!transfer.files?.length || fileItems(transfer).length > 0
}

export function dataTransferFiles(transfer: DataTransfer) {
  const files = [...(transfer.files ?? [])].filter(Boolean)
  return files.length ? files : filesOf(fileItems(transfer))
}

interface Collecting {
  maxBytes?: number
  maxEntries?: number
  /** Takes the folders as they are. */
  onFolder?: (folder: FileSystemDirectoryEntry) => unknown
}

/** The files of a drop. A folder becomes one ZIP file, where nobody takes it as it is. */
export async function collectDroppedFiles(
  transfer: DataTransfer,
  { maxBytes = MOST_BYTES, maxEntries = MOST_ENTRIES, onFolder }: Collecting = {},
) {
  // All at once: after the first wait the browser has forgotten the drop.
  const items = fileItems(transfer).map((item: FileItem) => {
    const file = item.getAsFile()
    const handle = item.getAsFileSystemHandle?.()
    return { entry: item.webkitGetAsEntry?.() ?? null, file: file && handle ? rememberFileHandle(file, handle) : file }
  })
  const files = dataTransferFiles(transfer)
  if (!items.some(({ entry }) => entry?.isDirectory)) {
    const dropped = items.flatMap(({ file }) => file ?? [])
    return dropped.length === files.length ? dropped : files
  }

  if (onFolder) {
    for (const { entry } of items) if (entry && isFolder(entry)) onFolder(entry)
    return items.flatMap(({ entry, file }) => (file && !entry?.isDirectory ? file : []))
  }

  const { packFolder } = await import('#client/files/packFolder.ts')
  const room = { bytes: maxBytes, entries: maxEntries }
  const collected: File[] = []
  for (const { entry, file } of items) {
    if (entry && isFolder(entry)) collected.push(await packFolder(entry, room))
    else if (file) collected.push(file)
  }
  return collected
}

/** The files of a paste. A picture that was copied on a page has no name, so it gets one. */
export function collectPastedFiles(clipboard: DataTransfer, time = Date.now()) {
  const pasted = filesOf(fileItems(clipboard))
  const files = pasted.length ? pasted : [...(clipboard.files ?? [])].filter(Boolean)
  return files.map((file, at) => {
    if (file.name?.trim()) return file
    const type = file.type.toLowerCase()
    const extension = imageExtensions[type] || type.replace(/^.*\//, '').replace(/[^a-z\d]/g, '') || 'bin'
    const name = `pasted-${type.startsWith('image/') ? 'image' : 'file'}-${time}${at ? `-${at + 1}` : ''}.${extension}`
    return new File([file], name, {
      type: file.type || 'application/octet-stream',
      lastModified: file.lastModified || time,
    })
  })
}
