import { useText } from '#client/automations/editor/copy.ts'
import { focusAction } from '#client/automations/editor/focusAction.ts'
import { newAction } from '#client/automations/editor/ruleDraft.ts'
import type { ActionPlace } from '#client/automations/editor/RuleEditingContext.ts'
import { useOfferedActions } from '#client/automations/editor/useOfferedActions.ts'
import { AutomationChoice } from '#client/automations/shared/AutomationChoice.tsx'
import { automationIcons } from '#client/automations/shared/automationIcons.ts'
import { RiridaPlus } from '#client/ui/icons/RiridaPlus.ts'
import type { AutomationAction } from '#common/automations/model/rule.ts'

/** They stand first where somebody looks for a step. */
export const usualActions = ['notify_followers', 'set_status', 'add_comment', 'assign_to_email', 'create_task']

interface AddActionProps {
  /** Where the new step will stand. */
  place: ActionPlace
  label: string
  disabled?: boolean
  onAdd: (action: AutomationAction) => void
}

/** Asks which step comes next. */
export function AddAction({ place, label, disabled, onAdd }: AddActionProps) {
  const t = useText()
  const options = useOfferedActions(place)
  return (
    <AutomationChoice
      look="add"
      label={label}
      disabled={disabled}
      icons={automationIcons}
      usual={usualActions}
      value=""
      options={options}
      triggerContent={
        <>
          <RiridaPlus size={14} />
          {t('action')}
        </>
      }
      onChange={type => {
        onAdd(newAction(type))
        focusAction(place.path, { isNew: true })
      }}
    />
  )
}
