import { KeptMessages, type KeptMessagesProps } from '#client/chat/conversation/KeptMessages.tsx'
import { useText } from '#client/chat/lateCopy.ts'
import { usePostKinds } from '#client/chat/usePostKinds.ts'
import { RiridaMegaphone } from '#client/ui/icons/RiridaMegaphone.ts'

/** What somebody has told everyone in a conversation under a title, the newest first. */
export function Posts(props: KeptMessagesProps) {
  const t = useText()
  const kinds = usePostKinds()
  return (
    <KeptMessages
      {...props}
      label={t('Posts')}
      icon={<RiridaMegaphone size={16} />}
      query={{ message_type: 'POST', deleted_at: null }}
      sort="-created_date"
      note={({ post_kind }) => kinds[post_kind ?? 'UPDATE']}
    />
  )
}
