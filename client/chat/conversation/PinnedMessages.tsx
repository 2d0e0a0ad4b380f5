import { KeptMessages, type KeptMessagesProps } from '#client/chat/conversation/KeptMessages.tsx'
import { useText } from '#client/chat/lateCopy.ts'
import { usePinning } from '#client/chat/message/usePinning.tsx'
import { RiridaPin } from '#client/ui/icons/RiridaPin.ts'
import { RiridaPinOff } from '#client/ui/icons/RiridaPinOff.ts'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'

export function PinnedMessages(props: KeptMessagesProps) {
  const t = useText()
  const { unpin } = usePinning()
  return (
    <KeptMessages
      {...props}
      label={t('Pinned messages')}
      icon={<RiridaPin size={16} />}
      query={{ is_pinned: true }}
      sort="-pinned_at"
      momentOf={({ pinned_at }) => pinned_at}
      note={({ pinned_by }) => t('Pinned by {0}', props.people(pinned_by ?? '').name || (pinned_by ?? ''))}
      tool={({ id }) => (
        <RiridaIconButton label={t('Unpin')} onClick={() => void unpin(id)}>
          <RiridaPinOff size={16} />
        </RiridaIconButton>
      )}
    />
  )
}
