import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useFieldWords } from '#client/crm/records/shared/fields/useFieldWords.ts'
import { useText } from '#client/crm/sales/playbooks/copy.ts'
import { useAskedFields } from '#client/crm/sales/playbooks/useAskedFields.ts'
import { joinFacts } from '#common/core/text/joinFacts.ts'
import { pickLanguageText } from '#common/core/text/language.ts'
import { participantRoleLabels } from '#common/crm/messaging/mail/records.ts'
import type { StageRequirement } from '#common/crm/sales/playbooks/functions.ts'

/** Says what a deal lacks for a stage: "Missing: Amount · Next action". */
export function useMissingWords() {
  const t = useText()
  const { language } = useLanguage()
  const { titleOf } = useFieldWords()
  const fields = useAskedFields()
  return (missing: readonly Pick<StageRequirement, 'code' | 'name' | 'role'>[]) => {
    const named = missing.map(({ code, name, role }) => {
      if (role) return pickLanguageText(language, ...participantRoleLabels[role])
      const field = fields.find(each => each.name === name)
      return code === 'ACTION_REQUIRED' ? t('Next action') : field ? titleOf(field) : t('Required property unavailable')
    })
    return t('Missing: {0}', joinFacts(named))
  }
}
