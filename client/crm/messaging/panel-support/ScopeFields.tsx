/*
 * Draws a checkbox for each scope on offer and reports the whole new choice to the parent, which
 * holds it. Nothing is kept here, so a tick shows once the parent passes the changed value back.
 */
import { useText } from '#client/crm/messaging/panel-support/copy.ts'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import { PANEL_SUPPORT_SCOPES, type PanelSupportScope } from '#common/crm/messaging/panel-support/records.ts'

interface ScopeFieldsProps {
  /** Those that can be chosen. */
  scopes?: readonly PanelSupportScope[]
  value: readonly PanelSupportScope[]
  onChange: (scopes: PanelSupportScope[]) => void
}

/** What somebody may read of a panel. */
export function ScopeFields({ scopes = PANEL_SUPPORT_SCOPES, value, onChange }: ScopeFieldsProps) {
  const t = useText()
  const labels = { READ_LINES: t('Allow sender-line reading'), READ_BALANCE: t('Allow balance reading') }
  // A newly ticked scope goes to the end, so the order of value is that of ticking and not that of
  // the list: ticking READ_BALANCE and then READ_LINES yields them in that order.
  return (
    <div className="grid gap-xs">
      {scopes.map(scope => (
        <Checkbox
          key={scope}
          checked={value.includes(scope)}
          onCheckedChange={isOn => onChange(isOn ? [...value, scope] : value.filter(each => each !== scope))}
        >
          {labels[scope]}
        </Checkbox>
      ))}
    </div>
  )
}
