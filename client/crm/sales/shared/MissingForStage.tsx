import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useFieldWords } from '#client/crm/records/shared/fields/useFieldWords.ts'
import { useText } from '#client/crm/sales/playbooks/copy.ts'
import { useAskedFields } from '#client/crm/sales/playbooks/useAskedFields.ts'
import { missingForStage, openStageEntry } from '#client/crm/sales/shared/openStageEntry.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { joinFacts } from '#common/core/text/joinFacts.ts'
import { pickLanguageText } from '#common/core/text/language.ts'
import { participantRoleLabels } from '#common/crm/messaging/mail/records.ts'

interface MissingForStageProps {
  /** What the server has said to a form. */
  problem: unknown
  /** The deal, if it was there before. */
  record_id?: string
}

/** Says in a form what its deal lacks for the stage that somebody has chosen there, and where to give it that. */
export function MissingForStage({ problem, record_id }: MissingForStageProps) {
  const t = useText()
  const { language } = useLanguage()
  const { titleOf } = useFieldWords()
  const fields = useAskedFields()
  const { stage_id, missing = [] } = missingForStage(problem) ?? {}
  if (!stage_id) return null
  if (record_id)
    return (
      <Button type="button" size="sm" variant="secondary" onClick={() => openStageEntry({ record_id, stage_id })}>
        {t('Stage entry checklist')}
      </Button>
    )
  const named = missing.map(({ code, name, role }) => {
    if (role) return pickLanguageText(language, ...participantRoleLabels[role])
    const field = fields.find(each => each.name === name)
    return code === 'ACTION_REQUIRED' ? t('Next action') : field ? titleOf(field) : t('Required property unavailable')
  })
  return <p>{t('Missing: {0}', joinFacts(named))}</p>
}
