import { useText } from '#client/automations/editor/copy.ts'
import { useRuleEditing } from '#client/automations/editor/RuleEditingContext.ts'
import { AutomationPeoplePicker } from '#client/automations/shared/AutomationPeoplePicker.tsx'
import { RuleLine } from '#client/automations/shared/RuleLine.tsx'
import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { memberDirectories } from '#client/ui/people/memberDirectories.ts'
import type { AutomationGovernance } from '#common/automations/advice/ruleAdviceNotes.ts'
import { eventOf } from '#common/automations/catalogue/events.ts'
import { sayWords } from '#common/core/text/words.ts'

/** In whose name the rule acts. Only whoever looks after all rules can name somebody else. */
export function RunAsLine({ governance }: { governance?: AutomationGovernance | null }) {
  const t = useText()
  const { language } = useLanguage()
  const { choices, draft, change } = useRuleEditing()
  const { canManageAutomations } = useWorkspaceAccess()
  const canChoose = governance?.canManageWorkspaceRules ?? canManageAutomations
  const { actsAs } = eventOf(draft.trigger.eventType) ?? {}
  if (actsAs)
    return (
      <RuleLine lead={t('As')}>
        <span>{sayWords(actsAs, language)}</span>
        <span className="rule-note">{t('with their rights')}</span>
      </RuleLine>
    )
  return (
    <RuleLine lead={t('As')}>
      <AutomationPeoplePicker
        look="word"
        label={t('Runs as')}
        emptyLabel={t('Choose person')}
        disabled={!canChoose}
        members={choices.members}
        value={draft.run_as_user_email}
        onChange={run_as_user_email => change({ run_as_user_email })}
      />
      <span className="rule-note">
        {canChoose ? t('with their rights') : t('with your rights, once somebody has approved it')}
      </span>
      {!!choices.membersError && !choices.members.length && (
        <Button type="button" variant="link" onClick={() => memberDirectories.open(choices.workspaceId).refresh()}>
          {t('Load the members again')}
        </Button>
      )}
    </RuleLine>
  )
}
