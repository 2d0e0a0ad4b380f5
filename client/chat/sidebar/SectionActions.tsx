import { useNavigate } from 'react-router'
import { useText } from '#client/chat/lateCopy.ts'
import { isOtherAppUrl } from '#client/core/navigation/appAddresses.ts'
import { appTabAddress } from '#client/shell/shared/AppTabLink.tsx'
import { openAppUrlWithHandoff } from '#client/shell/shared/openAppUrlWithHandoff.ts'
import { SectionToggle } from '#client/shell/shared/SectionToggle.tsx'
import { PlaceAction } from '#client/spaces/shared/PlaceMenu.tsx'
import { RiridaPlainChat } from '#client/ui/icons/RiridaPlainChat.ts'

/** The menu of the channels, or of the direct messages, in the sidebar. */
export default function SectionActions({ name }: { name: 'channels' | 'direct-messages' }) {
  const t = useText()
  const navigate = useNavigate()
  const messenger = appTabAddress('chat', 'Chat')
  return (
    <>
      <SectionToggle name={name} />
      {name === 'direct-messages' && (
        <PlaceAction
          icon={RiridaPlainChat}
          label={t('Open Messenger')}
          onSelect={() => (isOtherAppUrl(messenger) ? openAppUrlWithHandoff(messenger) : navigate(messenger))}
        />
      )}
    </>
  )
}
