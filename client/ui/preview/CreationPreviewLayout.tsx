import '#client/ui/preview/preview.css'
import type { ReactNode } from 'react'
import { RiridaEye } from '#client/ui/icons/RiridaEye.ts'
import { LateContent } from '#client/ui/loaders/LateContent.tsx'
import { useText } from '#client/ui/preview/copy.ts'
import { useDesktopPointer } from '#client/ui/viewport/useDesktopPointer.ts'

interface CreationPreviewLayoutProps {
  /** A `lazyPage` that draws what is being made: it loads while people already fill in the form. Missing as long as there is nothing to see. */
  preview?: ReactNode
  /** The fields. */
  children: ReactNode
}

/** The fields of something new, and beside them what will come of it, where there is room for that. */
export function CreationPreviewLayout({ preview, children }: CreationPreviewLayoutProps) {
  const t = useText()
  const hasPreview = useDesktopPointer()
  if (!hasPreview) return children
  return (
    <div className="rd-creation">
      <div>{children}</div>
      {preview && (
        <aside aria-label={t('Preview')}>
          <h3>
            <RiridaEye size={16} />
            {t('Preview')}
          </h3>
          <p>{t('Updates as you change the form. Enter your details in the form.')}</p>
          <LateContent name="preview" waiting={<output>{t('Loading…')}</output>}>
            {preview}
          </LateContent>
        </aside>
      )}
    </div>
  )
}
