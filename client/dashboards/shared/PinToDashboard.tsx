import { useText } from '#client/dashboards/shared/copy.ts'
import { openPin, type Pinning } from '#client/dashboards/shared/openPin.ts'
import { useSimpleView } from '#client/dashboards/shared/simpleView.ts'
import { RiridaPin } from '#client/ui/icons/RiridaPin.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'

/** Pins what somebody looks at to their simple home. Whoever has none is offered nothing. */
export function PinToDashboard({ iconOnly, ...pinning }: Pinning & { iconOnly?: boolean }) {
  const t = useText()
  if (!useSimpleView().enabled) return
  const open = () => openPin(pinning)
  if (iconOnly)
    return (
      <RiridaIconButton label={t('Pin {0}', pinning.title)} onClick={open}>
        <RiridaPin size={16} />
      </RiridaIconButton>
    )
  return (
    <Button variant="outline" onClick={open}>
      <RiridaPin size={16} />
      {t('Pin')}
    </Button>
  )
}
