import type { ReactNode } from 'react'
import { ActionDetails } from '#client/automations/editor/ActionDetails.tsx'
import { AddAction, usualActions } from '#client/automations/editor/AddAction.tsx'
import { ActionParameterEditor, ActionTaskEditor } from '#client/automations/editor/AutomationActionEditor.tsx'
import { BranchConditions } from '#client/automations/editor/BranchConditions.tsx'
import { useText } from '#client/automations/editor/copy.ts'
import { actionElementId } from '#client/automations/editor/focusAction.ts'
import { newAction } from '#client/automations/editor/ruleDraft.ts'
import { type ActionPlace, useRuleEditing } from '#client/automations/editor/RuleEditingContext.ts'
import { useOfferedActions } from '#client/automations/editor/useOfferedActions.ts'
import { AutomationChoice } from '#client/automations/shared/AutomationChoice.tsx'
import { automationIcons } from '#client/automations/shared/automationIcons.ts'
import { inSentence } from '#client/automations/shared/inSentence.ts'
import { RuleLine } from '#client/automations/shared/RuleLine.tsx'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { CloseGlyph } from '#client/ui/kit/glyphs.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { automationTokenLabel } from '#common/automations/catalogue/labels.ts'
import { branchActions, hasWays } from '#common/automations/model/conditionGroups.ts'
import type { AutomationAction } from '#common/automations/model/rule.ts'
import { automationTaskContextAfter } from '#common/automations/model/taskContext.ts'

interface ActionRowProps {
  action: AutomationAction
  place: ActionPlace
  onChange: (action: AutomationAction) => void
  lead: string
  tool?: ReactNode
}

/** One step as a line of the sentence. */
export function ActionRow({ action, place, onChange, lead, tool }: ActionRowProps) {
  const t = useText()
  const { language } = useLanguage()
  const { draft } = useRuleEditing()
  const options = useOfferedActions(place)
  const { type } = action
  const names: Record<string, string> = {
    notify_assignee: t('notify the assignee'),
    notify_followers: t('notify the followers'),
  }
  const isBranch = type === 'branch'
  return (
    <div id={actionElementId(place.path)} className="rule-action">
      <RuleLine lead={type && lead} tool={tool}>
        <AutomationChoice
          look="word"
          label={t('Choose an action')}
          placeholder={t('Then do this')}
          disabled={!draft.trigger.eventType}
          icons={automationIcons}
          usual={usualActions}
          value={type}
          options={options}
          triggerContent={type && (names[type] ?? inSentence(automationTokenLabel(type, language), language))}
          onChange={next => next !== type && onChange(newAction(next))}
        />
        {isBranch ? (
          <BranchConditions action={action} onChange={onChange} />
        ) : (
          <ActionParameterEditor action={action} onChange={onChange} />
        )}
        <ActionTaskEditor action={action} place={place} onChange={onChange} />
        <ActionDetails key={type} action={action} place={place} onChange={onChange} />
      </RuleLine>
      {hasWays(type) && <BranchActionLists action={action} place={place} onChange={onChange} />}
    </div>
  )
}

const MOST_ACTIONS = 10

interface BranchActionListsProps {
  /** A branch. */
  action: AutomationAction
  place: ActionPlace
  onChange: (action: AutomationAction) => void
}

/** What happens either way. */
function BranchActionLists({ action, place, onChange }: BranchActionListsProps) {
  const t = useText()
  const ways = [
    { way: 'then', title: action.type === 'wait_for_task' ? t('Done') : t('Then') },
    { way: 'otherwise', title: t('Otherwise') },
  ] as const
  return (
    <div className="rule-fork">
      {ways.map(({ way, title }) => {
        const actions = branchActions(action, way)
        const change = (next: AutomationAction[]) => onChange({ ...action, params: { ...action.params, [way]: next } })
        const placeAt = (at: number): ActionPlace => ({
          path: [...place.path, way, at],
          taskContext: automationTaskContextAfter(actions.slice(0, at), place.taskContext),
        })
        return (
          <section key={way} className="rule-way" aria-label={title}>
            {actions.map((child, at) => (
              <ActionRow
                key={at}
                action={child}
                place={placeAt(at)}
                lead={at ? t('And') : title}
                onChange={next => change(actions.with(at, next))}
                tool={
                  <RiridaIconButton label={t('Remove')} onClick={() => change(actions.toSpliced(at, 1))}>
                    <CloseGlyph />
                  </RiridaIconButton>
                }
              />
            ))}
            <div className="rule-line rule-line--small">
              <span className="rule-lead">{!actions.length && title}</span>
              <div className="rule-words">
                <AddAction
                  place={placeAt(actions.length)}
                  label={`${title} · ${t('Add action')}`}
                  disabled={actions.length >= MOST_ACTIONS}
                  onAdd={action => change([...actions, action])}
                />
              </div>
            </div>
          </section>
        )
      })}
    </div>
  )
}
