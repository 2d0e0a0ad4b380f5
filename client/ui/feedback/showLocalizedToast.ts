import { localizeUiError } from '#client/core/text/localizeUiError.ts'
import { localizeUiCopy } from '#client/core/text/uiCopy.ts'
import { toast, type ToastOptions } from '#client/ui/feedback/toast.ts'

interface LocalizedToast {
  language?: string
  title?: string
  titleFa?: string
  titleTr?: string
  description?: string
  descriptionFa?: string
  descriptionTr?: string
  variant?: ToastOptions['variant']
}

/** For texts that bring their translations along. A screen says its own: `toast({ title: t('List deleted') })`. */
export function showLocalizedToast({ language = 'en', variant, ...texts }: LocalizedToast) {
  const say = (english = '', persian?: string, turkish?: string) => {
    if (language === 'fa') return persian || english
    if (language === 'tr') return turkish || (persian ? localizeUiCopy(english, [], 'tr') : english)
    return english
  }
  const description = say(texts.description, texts.descriptionFa, texts.descriptionTr)
  return toast({
    title: say(texts.title, texts.titleFa, texts.titleTr),
    description: variant === 'destructive' ? localizeUiError(description, language) : description,
    variant,
  })
}
