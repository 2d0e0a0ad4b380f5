import { useOpenConversation } from '#client/chat/shared/useOpenConversation.ts'
import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { useText } from '#client/crm/foundation/copy.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { Button } from '#client/ui/kit/Button.tsx'

/** For whoever may not use the CRM: the conversation with the one who decides about that, if it is not the server itself. */
export default function AskForCrm() {
  const t = useText()
  const { workspace, isOwner, isAppVisible } = useWorkspaceAccess()
  const owner = !isOwner && isAppVisible('crm') && workspace?.owner_email
  const { startDirectMessage } = useOpenConversation()
  return (
    owner && (
      <Button
        variant="outline"
        onClick={() =>
          void attempt(() => startDirectMessage(owner), { failed: t('The conversation could not be opened.') })
        }
      >
        {t('Message the workspace owner')}
      </Button>
    )
  )
}
