import { useNavigate } from 'react-router'
import { useText } from '#client/chat/lateCopy.ts'
import { isOtherAppUrl } from '#client/core/navigation/appAddresses.ts'
import { appTabAddress } from '#client/ui/frame/AppTabLink.tsx'
import { openAppUrlWithHandoff } from '#client/ui/frame/openAppUrlWithHandoff.ts'
import { RiridaPlainChat } from '#client/ui/icons/RiridaPlainChat.ts'
import { PlaceAction } from '#client/ui/sidebar/PlaceMenu.tsx'
import { SectionToggle } from '#client/ui/sidebar/SectionToggle.tsx'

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
