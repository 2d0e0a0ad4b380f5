import { RiridaClock } from '#client/ui/icons/RiridaClock.ts'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { useText } from '#client/ui/requests/copy.ts'

/** Why nothing can be saved here for the moment. */
export function BusyElsewhere() {
  const t = useText()
  return <Notice icon={RiridaClock}>{t('Another window is still saving this. You can go on here in a moment.')}</Notice>
}
