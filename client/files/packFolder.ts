import { entriesIn, isFolder, readFile } from '#client/files/shared/entriesIn.ts'
import '#client/files/shared/lateCopy.ts'

const MOST_LEVELS = 32

/** Makes one ZIP file of a folder. What it takes is taken off the `room`, which all folders of a drop share. */
export async function packFolder(folder: FileSystemDirectoryEntry, room: { bytes: number; entries: number }) {
  const folders: Record<string, Uint8Array> = {}
  const files: [string, File][] = []

  async function visit(entry: FileSystemEntry, prefix: string, level: number) {
    room.entries -= 1
    if (room.entries < 0 || level > MOST_LEVELS) throw tooLarge()
    if (/^\.{0,2}$|[/\\\0]/.test(entry.name)) throw new Error('Invalid folder entry name')
    const path = prefix + entry.name
    if (entry.isFile) {
      const file = await readFile(entry)
      room.bytes -= file.size
      if (room.bytes < 0) throw tooLarge()
      files.push([path, file])
    } else if (isFolder(entry)) {
      folders[`${path}/`] = new Uint8Array()
      for await (const child of entriesIn(entry)) await visit(child, `${path}/`, level + 1)
    } else throw new Error('Unsupported folder entry')
  }

  await visit(folder, '', 0)
  const contents = { ...folders }
  for (const [path, file] of files) contents[path] = new Uint8Array(await file.arrayBuffer())
  const { zip } = await import('fflate')
  const packed = await new Promise<Uint8Array>((resolve, reject) =>
    zip(contents, { level: 1 }, (error, bytes) => (error ? reject(error) : resolve(bytes))),
  )
  return new File([packed as Uint8Array<ArrayBuffer>], `${folder.name}.zip`, { type: 'application/zip' })
}

const tooLarge = () => new Error('Folder is too large to prepare in the browser. Upload a ZIP file instead.')
