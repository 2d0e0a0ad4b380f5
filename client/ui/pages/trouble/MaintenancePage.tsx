import { useEffect, useRef } from 'react'
import { useText } from '#client/platform/copy.ts'
import { Brand } from '#client/ui/Brand.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { MaintenanceDrawing } from '#client/ui/kit/drawings.tsx'

export interface ServiceProps {
  checking?: boolean
  /** The last check got no answer. */
  unavailable?: boolean
  onCheck: () => void
}

export default function MaintenancePage({ checking = false, unavailable = false, onCheck }: ServiceProps) {
  const t = useText()
  const title = useRef<HTMLHeadingElement>(null)
  useEffect(() => title.current?.focus({ preventScroll: true }), []) // so that a screen reader says what has happened
  return (
    <main data-maintenance="true" className="grid min-h-dvh grid-rows-[auto_1fr] p-lg md:p-xl">
      <Brand />
      <div className="grid place-content-center justify-items-center gap-xs text-center">
        <MaintenanceDrawing />
        <h1 ref={title} tabIndex={-1} className="mt-md type-h3 outline-none">
          {t('Ririda is under maintenance.')}
        </h1>
        <p className="max-w-[44ch] text-balance text-muted">
          {t('Please try again in a few minutes. We’ll reopen this page as soon as Ririda is ready.')}
        </p>
        <Button size="lg" disabled={checking} onClick={onCheck} className="mt-lg">
          {t('Refresh')}
        </Button>
        <output className="min-h-[20px] type-caption text-muted">
          {unavailable ? t('We couldn’t reach Ririda. We’ll keep checking.') : checking && t('Checking availability…')}
        </output>
      </div>
    </main>
  )
}
