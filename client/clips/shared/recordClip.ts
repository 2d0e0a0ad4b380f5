import { useSyncExternalStore } from 'react'
import { createListeners } from '#client/core/createListeners.ts'
import type { RecordOf } from '#common/core/records.ts'

/** Where a clip goes that somebody records for something, such as what they are writing. */
export interface ReturnContext {
  /** Gets the clip once it is there. By then the person may be on another page. */
  take: (clip: RecordOf<'ScreenClip'>) => unknown
  /** Gets films of the device instead, which it uploads itself. */
  upload: (films: File[]) => unknown
}

export interface Recording {
  /** Instead of the workspace in which the person is. */
  workspaceId?: string | null
  returnContext?: ReturnContext
  /** Why it is open once more. */
  problem?: string
}
let wish: (Recording & { isOpen: boolean }) | undefined
const listeners = createListeners()
function show(next: typeof wish) {
  wish = next
  listeners.tell()
}

/** Opens the recorder over the page. Whatever is recorded for something stands in the library for its author alone. */
export const recordClip = (recording: Recording = {}) => show({ ...recording, isOpen: true })

/** What the recorder was last opened for, if it ever was. */
export const useRecorderWish = () => useSyncExternalStore(listeners.subscribe, () => wish)

export const closeRecorder = () => show({ isOpen: false })
