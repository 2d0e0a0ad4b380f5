import { useText } from '#client/dashboards/pins/copy.ts'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import type { WidgetSettingsProps } from '#client/ui/widgets/WidgetSettingsProps.ts'
import { LONGEST_WIDGET_TITLE } from '#common/dashboards/simple/limits.ts'

/** What somebody calls a pin. */
export function PinTitle({ widget, onChange }: WidgetSettingsProps) {
  const t = useText()
  return (
    <FormField label={t('Name')}>
      <Input
        dir="auto"
        maxLength={LONGEST_WIDGET_TITLE}
        value={widget.title ?? ''}
        onChange={event => onChange({ title: event.target.value })}
      />
    </FormField>
  )
}
