import { useState } from 'react'
import { useText } from '#client/chat/lateCopy.ts'
import { showChatDialog } from '#client/chat/shared/chatDialogs.ts'
import { useOpenConversation } from '#client/chat/shared/useOpenConversation.ts'
import { useMayCreateChannels } from '#client/chat/useMayCreateChannels.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import { RiridaAt } from '#client/ui/icons/RiridaAt.ts'
import { RiridaPeople } from '#client/ui/icons/RiridaPeople.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Dialog, DialogContent, DialogFooter, DialogHeader, DialogTitle } from '#client/ui/kit/Dialog.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { ContentSkeleton } from '#client/ui/loaders/ContentSkeleton.tsx'
import { PeopleOptionList } from '#client/ui/people/PeopleOptionList.tsx'
import { toProfiles } from '#client/ui/people/personProfile.ts'
import { useMemberDirectory } from '#client/ui/people/useMemberDirectory.ts'

/** Asks whom to write to. */
export function NewMessageDialog({ close }: { close: () => void }) {
  const t = useText()
  const { startDirectMessage } = useOpenConversation()
  const { user } = useAuth()
  const { members, isLoading } = useMemberDirectory()
  const mayCreate = useMayCreateChannels()
  const [opening, setOpening] = useState<string | null>(null)
  const [search, setSearch] = useState('')
  const [problem, setProblem] = useState<unknown>()
  const others = members.filter(
    ({ email, is_interaction_member, is_intern }) => email !== user?.email && !(is_interaction_member && is_intern),
  )

  function findElsewhere(identifier: string) {
    close()
    showChatDialog({ asks: 'new conversation', identifier: identifier.trim() })
  }

  async function begin(email: string) {
    setOpening(email)
    setProblem(undefined)
    try {
      await startDirectMessage(email)
      close()
    } catch (error) {
      setProblem(error)
      setOpening(null)
    }
  }

  return (
    <Dialog open onOpenChange={close}>
      <DialogContent>
        <DialogHeader>
          <DialogTitle>{t('New message')}</DialogTitle>
        </DialogHeader>
        <ErrorNotice error={problem} />
        {isLoading ? (
          <ContentSkeleton compact />
        ) : (
          <PeopleOptionList
            autoFocus // oxlint-disable-line jsx-a11y/no-autofocus -- the dialog is there to type a name
            selectionMode="single"
            profiles={toProfiles(others)}
            updatingEmail={opening}
            onToggle={email => void begin(email)}
            onRequestClose={close}
            fallbackValue={search}
            onFallback={findElsewhere}
            searchValue={search}
            onSearchChange={setSearch}
          />
        )}
        <DialogFooter className="justify-start">
          {mayCreate && (
            <Button
              variant="ghost"
              onClick={() => {
                close()
                showChatDialog({ asks: 'new group' })
              }}
            >
              <RiridaPeople size={16} />
              {t('New group')}
            </Button>
          )}
          <Button variant="ghost" onClick={() => findElsewhere(search)}>
            <RiridaAt size={16} />
            {t('Somebody from another workspace')}
          </Button>
        </DialogFooter>
      </DialogContent>
    </Dialog>
  )
}
