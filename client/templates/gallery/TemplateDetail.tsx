/*
 * Shows one template in full: a header with the way back, its name and the controls to use it,
 * then whatever the caller adds, then a large preview. The destination is worked out by the caller
 * and shared by two parts here. UseTemplate gets all of it, and the preview takes the statuses of
 * its space, so that the picture matches the place where the template will go.
 */
import { type ReactNode, useEffect, useRef } from 'react'
import { lazyPage } from '#client/core/navigation/lazyPage.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/templates/copy.ts'
import { UseTemplate } from '#client/templates/gallery/UseTemplate.tsx'
import type { useTemplateDestination } from '#client/templates/gallery/useTemplateDestination.ts'
import { templateKey } from '#client/templates/templateIdentity.ts'
import { TemplateIdentityIcon } from '#client/templates/TemplateIdentityIcon.tsx'
import { describeTemplate } from '#client/templates/templateKinds.ts'
import { RiridaArrowLeft } from '#client/ui/icons/RiridaArrowLeft.ts'
import { AppPageHeader } from '#client/ui/kit/AppPageHeader.tsx'
import { Skeleton } from '#client/ui/kit/Skeleton.tsx'
import { LateContent } from '#client/ui/loaders/LateContent.tsx'
import type { TemplateItem } from '#common/templates/catalogue.ts'

/**
 * Fetched apart from this page, so the header and its controls can show while a skeleton holds the
 * place of the preview.
 */
const TemplatePreview = lazyPage(() => import('#client/templates/shared/TemplatePreview.tsx'), 'TemplatePreview')

interface TemplateDetailProps {
  item: TemplateItem
  /**
   * The result of the hook, not the hook itself: whoever renders this calls useTemplateDestination
   * and passes on what it returns. Its space may be missing, and then the preview gets no
   * statuses.
   */
  destination: ReturnType<typeof useTemplateDestination>
  onBack: () => void
  /**
   * Placed between the header and the preview.
   */
  children?: ReactNode
}

/** One template: what comes of it, and the way to use it. */
export function TemplateDetail({ item, destination, onBack, children }: TemplateDetailProps) {
  const t = useText()
  const { language } = useLanguage()
  const heading = useRef<HTMLElement>(null)
  // Moves the focus to the name once, when the page appears, because the card that was pressed to
  // get here may be gone. The span can take the focus just because of its tabIndex of -1, which
  // also keeps it out of the tab order. Another item given to the same mounted component does not
  // move the focus again.
  useEffect(() => heading.current?.focus(), [])
  return (
    <>
      <AppPageHeader
        eyebrow={
          <button type="button" className="template-back" onClick={onBack}>
            <RiridaArrowLeft size={14} className="rtl:-scale-x-100" />
            {t('Back to templates')}
          </button>
        }
        title={
          <span ref={heading} tabIndex={-1} className="flex items-center gap-md outline-none">
            <TemplateIdentityIcon item={item} size={32} />
            <bdi>{item.name}</bdi>
          </span>
        }
        meta={describeTemplate(item, language)}
        actions={<UseTemplate item={item} destination={destination} />}
      />
      {children}
      <div className="template-whole" data-template={templateKey(item)}>
        <LateContent name="preview" waiting={<Skeleton className="h-[400px] rounded-xl" />}>
          <TemplatePreview item={item} statuses={destination.space?.statuses} withPreview />
        </LateContent>
      </div>
    </>
  )
}
