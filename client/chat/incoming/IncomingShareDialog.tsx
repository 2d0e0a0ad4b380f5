import { useRef } from 'react'
import { useNavigate } from 'react-router'
import { addToComposer } from '#client/chat/composer/composerText.ts'
import { conversationScope } from '#client/chat/conversationScope.ts'
import { useText } from '#client/chat/incoming/copy.ts'
import { DestinationDialog } from '#client/chat/shared/DestinationDialog.tsx'
import { chatUrl } from '#client/chat/shared/openConversation.ts'
import {
  acknowledgeIncomingShare,
  type IncomingShare,
  readIncomingShareFiles,
} from '#client/core/shares/incomingShares.ts'
import { uploadFiles } from '#client/files/shared/uploadFiles.tsx'
import type { Conversation } from '#common/chat/functions.ts'
import { joinFacts } from '#common/core/text/joinFacts.ts'

interface IncomingShareDialogProps {
  share: IncomingShare
  onEnd: () => void
  onClose: () => void
}

/** Asks where something is to go, and puts it there beside what the person writes: they send it themselves. */
export default function IncomingShareDialog({ share, onEnd, onClose }: IncomingShareDialogProps) {
  const t = useText()
  const navigate = useNavigate()
  const isTaken = useRef(false)

  async function attach({ id, workspace_id: workspaceId }: Conversation) {
    const files = await readIncomingShareFiles(share)
    const scope = conversationScope(id)
    if (share.text) addToComposer(scope, share.text)
    void uploadFiles(scope, files, {
      purpose: 'chat_attachment',
      workspaceId,
      mediaDisposition: 'original',
      isKept: true,
    })
    // From here on it is found where the person writes, also after a reload.
    void acknowledgeIncomingShare(share)
    isTaken.current = true
    void navigate(chatUrl({ channel: id }))
  }

  return (
    <DestinationDialog
      title={t('Share to Ririda')}
      description={joinFacts([share.text, ...share.files.map(({ name }) => name)])}
      send={attach}
      onClose={() => {
        if (!isTaken.current) void acknowledgeIncomingShare(share) // nobody wants to send it any more
        onClose()
        onEnd()
      }}
    />
  )
}
