import { createDialog } from '#client/ui/kit/createDialog.ts'

export interface OpenedFiles {
  files: readonly object[]
  /** The first that shows. */
  file: object
}

/** Shows files over the page. They stay open when what has shown them is gone. */
export const openFiles = createDialog<OpenedFiles>(() => import('#client/files/OpenedFilesDialog.tsx'))
