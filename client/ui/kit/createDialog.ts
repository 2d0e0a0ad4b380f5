import { type ComponentType, createContext, createElement, type ReactElement, useSyncExternalStore } from 'react'
import { createListeners } from '#client/core/createListeners.ts'
import { dispatchAppEvent } from '#client/core/data/changes.ts'
import { isStaleAssetError } from '#client/core/navigation/appUpdate.ts'
import { showOpening } from '#client/core/navigation/lazyPage.ts'
import { localizeUiError } from '#client/core/text/localizeUiError.ts'
import { toast } from '#client/ui/feedback/toast.ts'

interface OpenDialog {
  key: number
  element: ReactElement
}

let dialogs: readonly OpenDialog[] = []
let lastKey = 0
const listeners = createListeners()

function show(next: readonly OpenDialog[]) {
  dialogs = next
  listeners.tell()
}

/** Whether a dialog stays when another page opens. Those of a page go with it. */
export const StaysOverPages = createContext(false)

/** What is open over the page, the newest last. The frame draws it. */
export const useOpenDialogs = () => useSyncExternalStore(listeners.subscribe, () => dialogs)

export const closeAllDialogs = () => show([])

/** What a dialog may need to know. Where all of it may be missing, it opens without a word. */
type Words<Props> = object extends Props ? [props?: Props] : [props: Props]

/**
 * A dialog that opens over any page, from anywhere: `openReminder({ taskId })`.
 *
 *     export const openReminder = createDialog<Reminding>(() => import('#client/tasks/ReminderDialog.tsx'))
 *
 * The module's default export is the dialog. It gets what the caller has said, and `onClose`. Its code loads when somebody first
 * opens it, or with `openReminder.preload()`.
 */
export function createDialog<Props extends object = object>(
  load: () => Promise<{ default: ComponentType<Props & { onClose: () => void }> }>,
) {
  let loading: ReturnType<typeof load> | undefined
  let awaited: { props: Props } | undefined

  const preload = () =>
    (loading ??= load().catch((error: unknown) => {
      loading = undefined // the next time tries again
      throw error
    }))

  async function open(...[props = {} as Props]: Words<Props>) {
    const isAwaited = !!awaited
    awaited = { props }
    if (isAwaited) return // whoever asks again before it is there gets one dialog, with what was said last
    try {
      const module = preload()
      showOpening(module)
      const { default: Dialog } = await module
      const key = ++lastKey
      const onClose = () => show(dialogs.filter(dialog => dialog.key !== key))
      show([...dialogs, { key, element: createElement(Dialog, { ...awaited.props, onClose }) }])
    } catch (error) {
      if (isStaleAssetError(error)) dispatchAppEvent('ririda:part-missing', error)
      else toast({ variant: 'destructive', title: localizeUiError(error) })
    }
    awaited = undefined
  }
  return Object.assign((...words: Words<Props>) => void open(...words), { preload })
}
