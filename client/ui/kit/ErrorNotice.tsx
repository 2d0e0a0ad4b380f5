import { localizeUiError } from '#client/core/text/localizeUiError.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { Notice } from '#client/ui/kit/Notice.tsx'

interface ErrorNoticeProps {
  /** As it was thrown. Without one, nothing shows. */
  error: unknown
  onRetry?: () => unknown
  className?: string
}

/** Says why something could not be read or done, where people have asked for it. */
export function ErrorNotice({ error, ...notice }: ErrorNoticeProps) {
  const { language } = useLanguage()
  if (!error) return null
  return (
    <Notice tone="danger" {...notice}>
      {localizeUiError(error, language)}
    </Notice>
  )
}
