/*
 * Lets people choose who hears of service incidents beside the owner. Opening the disclosure
 * mounts the form, which reads the stored contacts; a choice then lies over that answer until it
 * is saved or cancelled. Saving sends the whole list together with the revision that was read, and
 * what comes back replaces the answer on the screen. A conflict (409) blocks picking and saving
 * until the contacts are read again.
 */
import { useState } from 'react'
import { useAnswer } from '#client/core/data/useAnswer.ts'
import { isRequestError } from '#client/core/http/RequestError.ts'
import { localizeUiError } from '#client/core/text/localizeUiError.ts'
import { RiridaMegaphone } from '#client/ui/icons/RiridaMegaphone.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { PeopleMultiPicker } from '#client/ui/people/PeopleMultiPicker.tsx'
import { useMemberDirectory } from '#client/ui/people/useMemberDirectory.ts'
import { SettingsDisclosure } from '#client/ui/settings/SettingsDisclosure.tsx'
import { useText } from '#client/usage/copy.ts'
import { getServiceContacts, saveServiceContacts } from '#client/usage/data.ts'
import { MOST_INCIDENT_CONTACTS } from '#common/usage/serviceContacts.ts'

/** Who hears of the service itself, beside the owner. */
export function ServiceContactsPanel() {
  const t = useText()
  // Follows the disclosure, so that `Contacts` is mounted only while it is open. Closing it
  // unmounts the form and drops a choice that was not saved.
  const [isOpen, setIsOpen] = useState(false)
  return (
    <SettingsDisclosure
      icon={RiridaMegaphone}
      title={t('Service incident contacts')}
      onToggle={event => setIsOpen(event.currentTarget.open)}
    >
      {isOpen && <Contacts />}
    </SettingsDisclosure>
  )
}

const read = () => getServiceContacts({})

function Contacts() {
  const t = useText()
  const { everybody } = useMemberDirectory()
  const { answer, error: unread, isLoading, reload, show } = useAnswer(read)
  // Null means untouched, so the stored contacts show. An empty array is a choice of its own, that
  // of nobody, and `??` keeps the two apart.
  const [chosen, setChosen] = useState<readonly string[] | null>(null)
  const [isSaving, setIsSaving] = useState(false)
  const [problem, setProblem] = useState<unknown>()
  const [isSaved, setIsSaved] = useState(false)
  const stored = answer?.selected.incident ?? []
  const contacts = chosen ?? stored
  // Compares the order too: with a and b stored, taking a out and adding it again gives "b,a"
  // against "a,b", which counts as a change.
  const isChanged = contacts.join() !== stored.join()
  // The save was answered with a conflict. The revision at hand will not do any more, so the
  // picker and the save button stay disabled until `readAgain` clears the problem.
  const hasConflict = isRequestError(problem) && problem.response?.status === 409
  // A failed save goes before a failed reading.
  const error = problem ?? unread

  function choose(next: readonly string[] | null) {
    setChosen(next)
    setIsSaved(false)
  }
  async function save() {
    if (!answer || isSaving) return
    // Taken out before the `try`, because the `answer` declared in there hides this one for the
    // whole block.
    const { revision } = answer
    setIsSaving(true)
    setProblem(undefined)
    setIsSaved(false)
    try {
      const answer = await saveServiceContacts({ selected: { incident: [...contacts] }, revision })
      show({ answer })
      // Only after a success: from here on the contacts follow the new answer. After a failure the
      // choice stays, so it can be saved again.
      setChosen(null)
      setIsSaved(true)
    } catch (error) {
      setProblem(error)
    }
    setIsSaving(false)
  }
  function readAgain() {
    // The choice and the problem go along with the old answer. If the problem stayed, it would
    // keep hiding the reading's own error, and a conflict would go on blocking the form.
    choose(null)
    setProblem(undefined)
    reload()
  }

  return (
    <div className="flex flex-col items-start gap-lg">
      <p className="text-muted">
        {t(
          'The owner receives published service updates. Choose up to two verified workspace members to receive them too.',
        )}
      </p>
      {!!error && (
        <Notice
          tone="danger"
          action={
            (!answer || hasConflict) && (
              <Button variant="outline" disabled={isSaving || isLoading} onClick={readAgain}>
                {t('Reload contacts')}
              </Button>
            )
          }
        >
          {localizeUiError(error)}
        </Notice>
      )}
      {isSaved && <output>{t('Service incident contacts saved.')}</output>}
      {!answer && isLoading && <output>{t('Loading…')}</output>}
      {answer && (
        <>
          <p>
            {t('Workspace owner')} · <bdi>{answer.owner}</bdi>
          </p>
          <div>
            <span className="rd-label">{t('Additional incident contacts')}</span>
            <PeopleMultiPicker
              members={everybody.filter(({ email }) => answer.members.includes(email))}
              selectedEmails={contacts}
              ariaLabel={t('Additional incident contacts')}
              maxSelected={MOST_INCIDENT_CONTACTS}
              showSelectedNames
              disabled={isSaving || hasConflict}
              onToggle={(email, isSelected) =>
                choose(isSelected ? [...contacts, email] : contacts.filter(other => other !== email))
              }
              onClear={emails => choose(contacts.filter(email => !emails.includes(email)))}
              emptyLabel={t('Select verified members')}
              noMatchesLabel={t('No eligible members found')}
              secondaryLabel={t('Verified workspace members')}
              searchPlaceholder={t('Search name or email…')}
            />
          </div>
          <div className="flex gap-sm">
            <Button busy={isSaving} disabled={!isChanged || hasConflict} onClick={() => void save()}>
              {t('Save contacts')}
            </Button>
            <Button variant="ghost" disabled={!isChanged || isSaving} onClick={() => choose(null)}>
              {t('Cancel')}
            </Button>
          </div>
        </>
      )}
    </div>
  )
}
