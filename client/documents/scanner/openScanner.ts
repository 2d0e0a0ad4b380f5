import type { Scanning } from '#client/documents/scanner/DocumentScanner.tsx'
import { createDialog } from '#client/ui/kit/createDialog.ts'

/** Makes files of paper, for whoever asks for them. */
export const openScanner = createDialog<Scanning>(() => import('#client/documents/scanner/DocumentScanner.tsx'))
