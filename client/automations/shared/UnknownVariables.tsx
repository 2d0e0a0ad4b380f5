import { useText } from '#client/automations/shared/copy.ts'
import type { AutomationAction } from '#common/automations/model/rule.ts'
import { unknownVariables } from '#common/automations/model/unknownVariables.ts'

/** Marks names in the texts of a rule for which nothing will be filled in after its event. */
export function UnknownVariables({ event, actions }: { event: string; actions: readonly AutomationAction[] }) {
  const t = useText()
  const unknown = unknownVariables(event, actions)
  return (
    unknown.length > 0 && (
      <p role="alert" className="text-danger">
        {t('There is no such variable, and it would go out as it is typed: {0}', unknown.join(' '))}
      </p>
    )
  )
}
