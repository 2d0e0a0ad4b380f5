const handles = new WeakMap<File, Promise<FileSystemHandle | null>>()

/** Knows where on the disk a file lies, so that it opens from there when the page no longer has it. */
export function rememberFileHandle(file: File, handle: Promise<FileSystemHandle | null>) {
  handles.set(file, handle)
  return file
}

export async function findFileHandle(file: File) {
  const handle = await handles.get(file)?.catch(() => null)
  return handle?.kind === 'file' ? (handle as FileSystemFileHandle) : undefined
}
