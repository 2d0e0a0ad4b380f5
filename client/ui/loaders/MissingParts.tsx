import { useEffect, useEffectEvent } from 'react'
import { isMissingAssetError, isStaleAssetError } from '#client/core/navigation/appUpdate.ts'
import { localizeUiError } from '#client/core/text/localizeUiError.ts'
import { toast } from '#client/ui/feedback/toast.ts'
import { ToastAction } from '#client/ui/feedback/ToastAction.tsx'
import { useText } from '#client/ui/loaders/copy.ts'

/** Parts of a page go missing together: one word is enough for all. */
const TOGETHER_MS = 3_000

/** Says that parts of the open page have not come, or what a button has tried to load. */
export function MissingParts() {
  const t = useText()
  const tell = useEffectEvent((error: unknown) =>
    isStaleAssetError(error)
      ? toast({
          variant: 'info',
          title: t('Update ready'),
          description: t('New app files are available. Reload when you are ready to continue.'),
          action: <ToastAction onClick={() => window.location.reload()}>{t('Reload')}</ToastAction>,
        })
      : toast({
          variant: 'info',
          title: t('This part could not be loaded.'),
          description: t('It opens as soon as the connection is back.'),
        }),
  )
  useEffect(() => {
    let toldAt = -TOGETHER_MS
    let last: ReturnType<typeof toast> | undefined
    const tellOnce = (error: unknown, { timeStamp }: Event) => {
      if (timeStamp - toldAt < TOGETHER_MS) return
      toldAt = timeStamp
      last?.dismiss()
      last = tell(error)
    }
    const listener = (event: WindowEventMap['ririda:part-missing']) => tellOnce(event.detail, event)
    const explain = (event: PromiseRejectionEvent) => {
      if (isStaleAssetError(event.reason)) tellOnce(event.reason, event)
      if (isMissingAssetError(event.reason)) toast({ variant: 'destructive', title: localizeUiError(event.reason) })
    }
    window.addEventListener('ririda:part-missing', listener)
    window.addEventListener('unhandledrejection', explain)
    return () => {
      window.removeEventListener('ririda:part-missing', listener)
      window.removeEventListener('unhandledrejection', explain)
    }
  }, [])
  return null
}
