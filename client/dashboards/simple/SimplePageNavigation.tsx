import '#client/ui/kit/Field.css'
import { Suspense, useEffect, useRef, useState } from 'react'
import { lazyPage } from '#client/core/navigation/lazyPage.ts'
import { useSimplePages } from '#client/dashboards/shared/useSimplePages.ts'
import { useText } from '#client/dashboards/simple/copy.ts'
import { RiridaChevronLeft } from '#client/ui/icons/RiridaChevronLeft.ts'
import { RiridaChevronRight } from '#client/ui/icons/RiridaChevronRight.ts'
import { RiridaPencil } from '#client/ui/icons/RiridaPencil.ts'
import { RiridaPlus } from '#client/ui/icons/RiridaPlus.ts'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { SegmentedControl } from '#client/ui/kit/SegmentedControl.tsx'
import { usePhoneLayout } from '#client/ui/viewport/usePhoneLayout.ts'
import { MOST_PAGES } from '#common/dashboards/simple/limits.ts'

const NewPageDialog = lazyPage(() => import('#client/dashboards/simple/NewPageDialog.tsx'), 'NewPageDialog')
/** Wide windows have tabs instead. */
const PageSelect = lazyPage(() => import('#client/dashboards/simple/PageSelect.tsx'), 'PageSelect')
const PagesDialog = lazyPage(() => import('#client/dashboards/simple/PagesDialog.tsx'), 'PagesDialog')

/** Leads from page to page, and makes others. */
export function SimplePageNavigation() {
  const t = useText()
  const isPhone = usePhoneLayout()
  const { book, slide, goSlide } = useSimplePages()
  const [dialog, setDialog] = useState<'new' | 'all' | null>(null)
  const { pages } = book
  const at = pages.indexOf(slide)
  const names = pages.map(({ id, title }) => ({ value: id, label: <bdi>{title || t('Overview')}</bdi> }))

  const strip = useRef<HTMLDivElement>(null)
  useEffect(() => {
    const tab = strip.current?.querySelector('[aria-selected=true]')
    tab?.scrollIntoView({ inline: 'center', block: 'nearest' })
  }, [slide.id])

  const close = () => setDialog(null)
  return (
    <nav aria-label={t('Pages')} className="simple-pages">
      {isPhone ? (
        <Suspense fallback={<span className="rd-field flex items-center">{slide.title || t('Overview')}</span>}>
          <PageSelect />
        </Suspense>
      ) : (
        <div ref={strip} className="min-w-0">
          <SegmentedControl ariaLabel={t('Pages')} value={slide.id} onValueChange={goSlide} options={names} />
        </div>
      )}
      <RiridaIconButton label={t('New page')} disabled={pages.length >= MOST_PAGES} onClick={() => setDialog('new')}>
        <RiridaPlus size={16} />
      </RiridaIconButton>
      <span className="simple-pages-more">
        {pages.length > 1 && (
          <>
            <RiridaIconButton label={t('Previous page')} disabled={!at} onClick={() => goSlide(pages[at - 1]!.id)}>
              <RiridaChevronLeft size={16} className="rtl:-scale-x-100" />
            </RiridaIconButton>
            <RiridaIconButton
              label={t('Next page')}
              disabled={at === pages.length - 1}
              onClick={() => goSlide(pages[at + 1]!.id)}
            >
              <RiridaChevronRight size={16} className="rtl:-scale-x-100" />
            </RiridaIconButton>
          </>
        )}
        <RiridaIconButton label={t('Manage pages')} onClick={() => setDialog('all')}>
          <RiridaPencil size={16} />
        </RiridaIconButton>
      </span>
      <Suspense>
        {dialog === 'new' && <NewPageDialog onClose={close} />}
        {dialog === 'all' && <PagesDialog onClose={close} />}
      </Suspense>
    </nav>
  )
}
