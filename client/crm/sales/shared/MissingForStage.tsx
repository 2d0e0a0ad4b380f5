import { useText } from '#client/crm/sales/playbooks/copy.ts'
import { missingForStage, openStageEntry } from '#client/crm/sales/shared/openStageEntry.ts'
import { useMissingWords } from '#client/crm/sales/shared/useMissingWords.ts'
import { Button } from '#client/ui/kit/Button.tsx'

interface MissingForStageProps {
  /** What the server has said to a form. */
  problem: unknown
  /** The deal, if it was there before. */
  record_id?: string
}

/** Says in a form what its deal lacks for the stage that somebody has chosen there, and where to give it that. */
export function MissingForStage({ problem, record_id }: MissingForStageProps) {
  const t = useText()
  const sayMissing = useMissingWords()
  const { stage_id, missing = [] } = missingForStage(problem) ?? {}
  if (!stage_id) return null
  if (record_id)
    return (
      <Button type="button" size="sm" variant="secondary" onClick={() => openStageEntry({ record_id, stage_id })}>
        {t('Stage entry checklist')}
      </Button>
    )
  return <p>{sayMissing(missing)}</p>
}
