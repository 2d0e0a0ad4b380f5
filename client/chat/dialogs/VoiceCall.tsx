import { useEffect, useState } from 'react'
import { useLocation } from 'react-router'
import { startCall } from '#client/calls/shared/startCall.ts'
import { useLeavingQuestion } from '#client/calls/shared/useLeavingQuestion.ts'
import { useText } from '#client/chat/lateCopy.ts'
import { openDirect } from '#client/chat/shared/openDirect.ts'
import { matchCallTarget, takeVoiceCallIntent } from '#client/core/native/voiceCalls.ts'
import { getActiveWorkspaceId } from '#client/core/session/sessionStore.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { loadMemberDirectory } from '#client/ui/people/loadMemberDirectory.ts'
import { PeopleMultiPicker } from '#client/ui/people/PeopleMultiPicker.tsx'
import { userDisplayName } from '#common/core/text/displayName.ts'
import type { MemberDirectoryEntry } from '#common/people/memberDirectory.ts'

/** Calls whom the person has named to their phone's assistant, and asks where that can be several people. */
export default function VoiceCall() {
  const t = useText()
  const { key } = useLocation()
  const email = useAuth().user?.email ?? ''
  const mayLeave = useLeavingQuestion()
  const [people, setPeople] = useState<MemberDirectoryEntry[]>()
  const [called, setCalled] = useState<string>()

  async function call(person?: MemberDirectoryEntry) {
    if (!person) return false
    const { id } = await openDirect(person.email)
    if (!(await mayLeave(id))) return false
    const label = userDisplayName(person)
    void startCall({ scopeType: 'CHAT_CHANNEL', scopeId: id, label, isVideo: false, invitees: [person.email] })
  }
  async function find(name: string) {
    const { members } = await loadMemberDirectory({ workspaceId: getActiveWorkspaceId() })
    const { matches, candidates, exact } = matchCallTarget(members, name, email)
    if (exact) return call(matches[0])
    setCalled(undefined)
    setPeople(matches.length ? matches : candidates)
  }
  useEffect(() => {
    const asked = takeVoiceCallIntent()
    if (asked) void attempt(() => find(asked.name), { failed: t('They could not be called') })
    // oxlint-disable-next-line react-hooks/exhaustive-deps -- whoever asks is led to another page
  }, [key])

  if (!people) return null
  return (
    <FormDialog
      title={t('Voice call')}
      saveLabel={t('Call')}
      canSave={!!called}
      save={() => call(people.find(person => person.email === called))}
      onClose={() => setPeople(undefined)}
    >
      <FormField label={t('Whom do you want to call?')}>
        <PeopleMultiPicker
          fitTrigger
          showSelectedNames
          selectionMode="single"
          members={people}
          selectedEmails={called ? [called] : []}
          onToggle={(address, isChosen) => setCalled(isChosen ? address : undefined)}
        />
      </FormField>
    </FormDialog>
  )
}
