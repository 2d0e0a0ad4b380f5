import { useText } from '#client/chat/threads/copy.ts'
import { type ThreadView, useThreadView } from '#client/chat/threads/useThreadView.ts'
import { RiridaExpand } from '#client/ui/icons/RiridaExpand.ts'
import { RiridaPanelRight } from '#client/ui/icons/RiridaPanelRight.ts'
import { RiridaPictureInPicture } from '#client/ui/icons/RiridaPictureInPicture.ts'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuRadioGroup,
  DropdownMenuRadioItem,
  DropdownMenuTrigger,
} from '#client/ui/kit/DropdownMenu.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'

const icons = { side: RiridaPanelRight, popup: RiridaPictureInPicture, full: RiridaExpand }

/** Chooses where threads open on this device. */
export default function ThreadViewMenu() {
  const t = useText()
  const [view, change] = useThreadView()
  const Icon = icons[view]
  return (
    <DropdownMenu>
      <DropdownMenuTrigger>
        <RiridaIconButton label={t('Where replies open')}>
          <Icon size={18} className="rtl:-scale-x-100" />
        </RiridaIconButton>
      </DropdownMenuTrigger>
      <DropdownMenuContent align="end">
        <DropdownMenuRadioGroup value={view} onValueChange={next => change(() => next as ThreadView)}>
          <DropdownMenuRadioItem value="side">{t('Side panel')}</DropdownMenuRadioItem>
          <DropdownMenuRadioItem value="popup">{t('Pop-up')}</DropdownMenuRadioItem>
          <DropdownMenuRadioItem value="full">{t('Full screen')}</DropdownMenuRadioItem>
        </DropdownMenuRadioGroup>
      </DropdownMenuContent>
    </DropdownMenu>
  )
}
