import { NoColleagues } from '#client/crm/records/shared/NoColleagues.tsx'
import { useText } from '#client/crm/records/shared/people/copy.ts'
import type { PeopleFormProps } from '#client/crm/records/shared/people/PeopleForm.ts'
import { useCrmPeople } from '#client/crm/records/shared/useCrmPeople.ts'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import { CloseGlyph } from '#client/ui/kit/glyphs.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from '#client/ui/kit/Select.tsx'
import { PeopleMultiPicker } from '#client/ui/people/PeopleMultiPicker.tsx'
import { PersonAvatar } from '#client/ui/people/PersonAvatar.tsx'
import { useMemberDirectory } from '#client/ui/people/useMemberDirectory.ts'
import { CrmCurrentVersionNotice } from '#client/ui/requests/CrmCurrentVersionNotice.tsx'
import { DraftDialog } from '#client/ui/requests/DraftDialog.tsx'
import { useCrmDraft } from '#client/ui/requests/useCrmDraft.ts'
import { useReview } from '#client/ui/requests/useReview.ts'

interface Shared {
  owner_email: string
  reader_emails?: string[]
  editor_emails?: string[]
}

/** Which colleagues read and edit something of the CRM beside its owner. */
export function IndividualAccess(props: PeopleFormProps<Shared, { reader_emails: string[]; editor_emails: string[] }>) {
  const t = useText()
  const { of, family, save, review, onClose } = props
  const {
    title = t('Individual access'),
    description = t('These permissions apply to this record. A job title alone does not grant access.'),
    saveLabel = t('Save'),
  } = props
  const { people, isLoading, error, reload } = useCrmPeople()
  const { members } = useMemberDirectory()
  const { id, owner_email, reader_emails = [], editor_emails = [] } = of
  const draft = useCrmDraft(family, { reader_emails, editor_emails }, `access ${id}`)
  const { fields, request } = draft
  const [isReviewed, setIsReviewed] = useReview(fields, reader_emails, editor_emails)
  const grants = [
    ...fields.editor_emails.map(email => ({ email, role: 'EDIT' })),
    ...fields.reader_emails.map(email => ({ email, role: 'READ' })),
  ].toSorted((one, other) => one.email.localeCompare(other.email))

  function grant(email: string, role?: string) {
    const others = (emails: string[]) => emails.filter(each => each !== email)
    draft.replace({
      reader_emails: [...others(fields.reader_emails), ...(role === 'READ' ? [email] : [])],
      editor_emails: [...others(fields.editor_emails), ...(role === 'EDIT' ? [email] : [])],
    })
  }
  return (
    <DraftDialog
      {...{ title, description, saveLabel }}
      canSave={draft.isChanged && (!review || isReviewed)}
      draft={draft}
      save={() => save(fields, request.send)}
      onClose={onClose}
    >
      <CrmCurrentVersionNotice draft={draft} />
      {!!error && (
        <Notice tone="danger" onRetry={reload}>
          {t('Your colleagues could not be loaded.')}
        </Notice>
      )}
      <NoColleagues />
      <PeopleMultiPicker
        selectionMode="single"
        fitTrigger
        members={people.filter(({ email }) => email !== owner_email && !grants.some(each => each.email === email))}
        loading={isLoading}
        ariaLabel={t('Find a colleague by email')}
        emptyLabel={t('Find a colleague by email')}
        secondaryLabel={t('People who use the CRM')}
        onToggle={email => grant(email, 'READ')}
      />
      {grants.length > 0 && (
        <ul className="grid gap-sm">
          {grants.map(({ email, role }) => {
            const person = members.find(each => each.email === email)
            const name = person?.name ?? email
            return (
              <li key={email} className="flex min-h-touch items-center gap-sm">
                <PersonAvatar profile={person ?? { email }} size={28} />
                <div className="min-w-0 flex-1">
                  <bdi className="block truncate">{name}</bdi>
                  {name !== email && <bdi className="block truncate type-caption text-muted">{email}</bdi>}
                </div>
                <Select value={role} onValueChange={next => grant(email, next)}>
                  <SelectTrigger className="w-auto flex-none" aria-label={t('Access level of {0}', name)}>
                    <SelectValue />
                  </SelectTrigger>
                  <SelectContent>
                    <SelectItem value="READ">{t('Read')}</SelectItem>
                    <SelectItem value="EDIT">{t('Edit')}</SelectItem>
                  </SelectContent>
                </Select>
                <RiridaIconButton label={t('Remove access of {0}', name)} onClick={() => grant(email)}>
                  <CloseGlyph />
                </RiridaIconButton>
              </li>
            )
          })}
        </ul>
      )}
      {review && (
        <Checkbox checked={isReviewed} onCheckedChange={setIsReviewed}>
          {review}
        </Checkbox>
      )}
    </DraftDialog>
  )
}
