import { RiridaRefresh } from '#client/ui/icons/RiridaRefresh.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { MaintenanceDrawing } from '#client/ui/kit/drawings.tsx'
import { useText } from '#client/ui/pages/trouble/copy.ts'
import { StandalonePage } from '#client/ui/pages/trouble/StandalonePage.tsx'

export interface ServiceProps {
  checking?: boolean
  /** The last check got no answer. */
  unavailable?: boolean
  onCheck: () => void
}

interface MaintenancePageProps extends ServiceProps {
  /** For operators, who can open the service again. */
  showOperations?: boolean
}

export default function MaintenancePage(props: MaintenancePageProps) {
  const { checking = false, unavailable = false, showOperations = false, onCheck } = props
  const t = useText()
  return (
    <StandalonePage
      data-maintenance="true"
      className="maintenance-page"
      drawing={<MaintenanceDrawing />}
      title={t('Ririda is under maintenance.')}
      description={t('Please try again in a few minutes. We’ll reopen this page as soon as Ririda is ready.')}
    >
      <div className="mt-lg flex flex-wrap justify-center gap-sm">
        <Button size="lg" disabled={checking} onClick={onCheck}>
          <RiridaRefresh size={16} />
          {t('Refresh')}
        </Button>
        {showOperations && (
          <Button size="lg" variant="outline" asChild>
            <a href="/PlatformAdmin?management=operations">{t('Open release controls')}</a>
          </Button>
        )}
      </div>
      <output className="mt-xs min-h-[20px] type-caption text-muted">
        {unavailable ? t('We couldn’t reach Ririda. We’ll keep checking.') : checking && t('Checking availability…')}
      </output>
    </StandalonePage>
  )
}
