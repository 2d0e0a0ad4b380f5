import './Builder.css'
import type { ReactNode } from 'react'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { openAppWindow } from '#client/core/navigation/openAppWindow.ts'
import { hasPage } from '#client/core/navigation/pageRegistry.ts'
import { getActiveWorkspaceId } from '#client/core/session/sessionStore.ts'
import { useText } from '#client/forms/builder/copy.ts'
import { keepFormPreview } from '#client/forms/shared/formPreviews.ts'
import { toast } from '#client/ui/feedback/toast.ts'
import { RiridaArrowLeft } from '#client/ui/icons/RiridaArrowLeft.ts'
import { RiridaEye } from '#client/ui/icons/RiridaEye.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import type { FormSchema } from '#common/forms/schema.ts'

interface BuilderBarProps {
  schema: FormSchema
  /** How what is here stands to what people fill in. */
  state?: string
  hasNews?: boolean
  back: () => unknown
  menu?: ReactNode
  /** The buttons that keep what was built. */
  children: ReactNode
}

export function BuilderBar({ schema, state, hasNews, back, menu, children }: BuilderBarProps) {
  const t = useText()
  function preview() {
    try {
      const previewId = keepFormPreview({ schema, workspaceId: getActiveWorkspaceId() })
      if (openAppWindow(createPageUrl('FormSubmission', { previewId }))) return
    } catch (error) {
      console.error('Error opening preview:', error)
    }
    toast({ variant: 'destructive', title: t('Could not open preview') })
  }
  return (
    <header className="builder-bar">
      <RiridaIconButton label={t('Back')} onClick={() => void back()}>
        <RiridaArrowLeft size={16} className="rtl:-scale-x-100" />
      </RiridaIconButton>
      <div className="builder-name">
        <h1>{t('Form Builder')}</h1>
        {state && <p data-news={hasNews}>{state}</p>}
      </div>
      {menu}
      {hasPage('FormSubmission') && (
        <Button variant="ghost" onClick={preview}>
          <RiridaEye size={16} aria-hidden />
          <span>{t('Preview')}</span>
        </Button>
      )}
      {children}
    </header>
  )
}
