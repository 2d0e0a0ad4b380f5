import type { Ref } from 'react'

interface FileInputProps {
  onFiles: (files: File[]) => unknown
  accept?: string
  /** To open it with a button. Within a label it opens by itself. */
  ref?: Ref<HTMLInputElement>
}

/** Lets people choose files, and is not to be seen itself. Phones offer their camera and their pictures too. */
export const FileInput = ({ onFiles, accept, ref }: FileInputProps) => (
  <input
    ref={ref}
    type="file"
    multiple
    hidden
    accept={accept}
    onChange={({ target }) => {
      const files = [...(target.files ?? [])]
      target.value = '' // so that the same file can be chosen again
      if (files.length) onFiles(files)
    }}
  />
)
