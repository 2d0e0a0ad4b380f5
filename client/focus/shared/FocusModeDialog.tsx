import { useText } from '#client/focus/shared/copy.ts'
import { openFocus } from '#client/focus/shared/openFocus.ts'
import { useFocusSession } from '#client/focus/shared/useFocusSession.ts'
import { useQuietText } from '#client/focus/useQuietText.ts'
import { RiridaMoon } from '#client/ui/icons/RiridaMoon.ts'
import { Button } from '#client/ui/kit/Button.tsx'

/** Opens focus mode, and says until when it is quiet. */
export function FocusModeDialog() {
  const t = useText()
  const quietText = useQuietText()
  const focus = useFocusSession()
  return (
    <Button
      type="button"
      variant={focus ? 'secondary' : 'ghost'}
      size="sm"
      aria-haspopup="dialog"
      onPointerEnter={() => void openFocus.preload().catch(() => {})} // opening it tries again
      onClick={() => openFocus()}
    >
      <RiridaMoon size={16} />
      {focus ? quietText(focus) : t('Focus mode')}
    </Button>
  )
}
