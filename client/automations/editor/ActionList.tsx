import { ActionRow } from '#client/automations/editor/ActionRow.tsx'
import { AddAction } from '#client/automations/editor/AddAction.tsx'
import { useText } from '#client/automations/editor/copy.ts'
import { useRuleEditing } from '#client/automations/editor/RuleEditingContext.ts'
import { RuleLine } from '#client/automations/shared/RuleLine.tsx'
import { RiridaMore } from '#client/ui/icons/RiridaMore.ts'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuItem,
  DropdownMenuTrigger,
} from '#client/ui/kit/DropdownMenu.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { triggerTaskContext } from '#common/automations/catalogue/triggers.ts'
import { automationTaskContextAfter } from '#common/automations/model/taskContext.ts'

/** What the rule does, a line for each step. */
export function ActionList() {
  const t = useText()
  const { draft, change } = useRuleEditing()
  const { actions_json: actions, trigger } = draft
  const taskContextAt = (index: number) =>
    automationTaskContextAfter(actions.slice(0, index), triggerTaskContext(trigger.eventType))
  const next = { path: [actions.length], taskContext: taskContextAt(actions.length) }
  return (
    <>
      {actions.map((action, at) => (
        <ActionRow
          key={at}
          action={action}
          place={{ path: [at], taskContext: taskContextAt(at) }}
          lead={at ? t('And') : t('Then')}
          tool={actions.length > 1 && <ActionRowMenu index={at} />}
          onChange={action => change({ actions_json: actions.with(at, action) })}
        />
      ))}
      {actions.every(({ type }) => type) && (
        <RuleLine isSmall>
          <AddAction
            place={next}
            label={t('Add action')}
            onAdd={action => change({ actions_json: [...actions, action] })}
          />
        </RuleLine>
      )}
    </>
  )
}

function ActionRowMenu({ index }: { index: number }) {
  const t = useText()
  const { draft, change } = useRuleEditing()
  const { actions_json: actions } = draft
  const move = (offset: number) => {
    const others = actions.toSpliced(index, 1)
    change({ actions_json: others.toSpliced(index + offset, 0, actions[index]!) })
  }
  return (
    <DropdownMenu>
      <DropdownMenuTrigger>
        <RiridaIconButton label={t('Action options')} title={t('Action options')}>
          <RiridaMore size={16} />
        </RiridaIconButton>
      </DropdownMenuTrigger>
      <DropdownMenuContent align="end">
        <DropdownMenuItem disabled={!index} onSelect={() => move(-1)}>
          {t('Move earlier')}
        </DropdownMenuItem>
        <DropdownMenuItem disabled={index === actions.length - 1} onSelect={() => move(1)}>
          {t('Move later')}
        </DropdownMenuItem>
        <DropdownMenuItem tone="danger" onSelect={() => change({ actions_json: actions.toSpliced(index, 1) })}>
          {t('Remove action')}
        </DropdownMenuItem>
      </DropdownMenuContent>
    </DropdownMenu>
  )
}
