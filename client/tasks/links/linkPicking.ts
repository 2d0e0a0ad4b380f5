import { createOpener } from '#client/ui/kit/createOpener.ts'

/** Asks for another task to link the open one with: `openLinkPicker(task.id)`. */
export const [openLinkPicker, useTaskToLink] = createOpener<string>()
