/*
 * Draws the fields for setting up a mailbox: one group for the account and its people, one for the
 * servers and their sign-in. The values live with the caller. Fields read them from the form and
 * send each edit up as a patch, which the caller has to merge into the form before the edit shows.
 * Edits to a server pass through one more layer, which completes them to a whole server first.
 */
import { useState } from 'react'
import { useAuth } from '#client/core/session/useAuth.ts'
import { useText } from '#client/email/setup/copy.ts'
import type { MailboxForm } from '#client/email/setup/mailboxForm.ts'
import { useEmailPeople } from '#client/email/shared/useEmailPeople.ts'
import { RiridaTeams } from '#client/ui/icons/RiridaTeams.ts'
import { RiridaUser } from '#client/ui/icons/RiridaUser.ts'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { SegmentedControl } from '#client/ui/kit/SegmentedControl.tsx'
import { PeopleMultiPicker } from '#client/ui/people/PeopleMultiPicker.tsx'
import { TeamPicker } from '#client/ui/people/TeamPicker.tsx'
import { useMemberDirectory } from '#client/ui/people/useMemberDirectory.ts'
import { toLatinDigits } from '#common/core/text/numbers.ts'

interface MailboxFieldsProps {
  form: MailboxForm
  /**
   * Takes only the fields that change; the rest of the form must survive the merge.
   */
  change: (patch: Partial<MailboxForm>) => void
}

/** Which mailbox it is, and who uses it. The address of one that is there already stays. */
export function MailboxAccountFields({
  form,
  change,
  isNew,
  canShare,
}: MailboxFieldsProps & { isNew?: boolean; canShare?: boolean }) {
  const t = useText()
  const { user } = useAuth()
  const { name, address, kind, allowedUserIds } = form
  /** Whoever connects one for several people is mostly one of them, and it has a name of its own. */
  function choose(kind: MailboxForm['kind']) {
    const isShared = kind === 'SHARED'
    // Everything goes up in one patch, and a condition that fails adds nothing to it. If Ann's
    // form bears her full name and lists nobody, choosing SHARED sends the kind, her id and an
    // empty name. If people are listed already, they stay as they are. Going back to PERSONAL
    // sends the kind alone, so the chosen people and teams remain in the form.
    change({
      kind,
      ...(isShared && user && !allowedUserIds.length && { allowedUserIds: [user.id] }),
      ...(isShared && name === user?.full_name && { name: '' }),
    })
  }
  return (
    <>
      {isNew && (
        <FormField label={t('Email address')}>
          <Input
            type="email"
            dir="ltr"
            // oxlint-disable-next-line jsx-a11y/no-autofocus -- the dialog begins with it
            autoFocus
            autoComplete="off"
            maxLength={320}
            value={address}
            onChange={({ target }) => change({ address: target.value })}
          />
        </FormField>
      )}
      <FormField label={t('Name')} hint={t('Recipients see it beside the address.')}>
        <Input dir="auto" maxLength={200} value={name} onChange={({ target }) => change({ name: target.value })} />
      </FormField>
      {canShare && (
        <SegmentedControl
          className="justify-self-start"
          ariaLabel={t('Who uses it')}
          value={kind}
          onValueChange={choose}
          options={[
            { value: 'PERSONAL', label: t('Only me'), icon: RiridaUser },
            { value: 'SHARED', label: t('Shared'), icon: RiridaTeams },
          ]}
        />
      )}
      {kind === 'SHARED' && <MailboxPeople form={form} change={change} />}
    </>
  )
}

/**
 * The picker knows people by email address, while the form keeps their ids, so the selection is
 * translated in both directions here. Teams need no translation, as their picker takes and returns
 * the form's own list.
 */
function MailboxPeople({ form: { allowedUserIds, allowedTeamIds }, change }: MailboxFieldsProps) {
  const t = useText()
  const colleagues = useEmailPeople()
  const { teams } = useMemberDirectory()
  // An id that matches none of the colleagues is not shown as chosen, but it stays in the form
  // when somebody else is toggled, because toggle adds or removes a single id.
  const chosen = colleagues.filter(({ id }) => allowedUserIds.includes(id))
  function toggle(email: string, isSelected: boolean) {
    // An address that belongs to no colleague changes nothing.
    const id = colleagues.find(each => each.email === email)?.id
    if (id)
      change({ allowedUserIds: isSelected ? [...allowedUserIds, id] : allowedUserIds.filter(each => each !== id) })
  }
  return (
    <>
      <FormField
        label={t('People')}
        hint={t('They read this mailbox and write from it. Nobody else does, not even admins.')}
      >
        <PeopleMultiPicker
          fitTrigger
          showSelectedNames
          members={colleagues}
          selectedEmails={chosen.map(({ email }) => email)}
          onToggle={toggle}
          onClear={() => change({ allowedUserIds: [] })}
          emptyLabel={t('Choose people')}
        />
      </FormField>
      <TeamPicker teams={teams} selected={allowedTeamIds} onChange={allowedTeamIds => change({ allowedTeamIds })} />
    </>
  )
}

/** The servers of a mailbox, and what opens them. */
export function MailboxConnectionFields({ form, change }: MailboxFieldsProps) {
  const t = useText()
  const { isSendingApart } = form
  // Binds one of the two servers to its values and its own change function, so that the field
  // groups below need not know which server they edit.
  const server = (kind: 'imap' | 'smtp') => ({
    server: form[kind],
    // The patch is spread over the whole server because the form holds each server as one object.
    // Typing port 465 for SMTP sends its host, user name and password along with it; without them,
    // a merge at the top level of the form would lose all three.
    change: (patch: Partial<MailboxForm['imap']>) => change({ [kind]: { ...form[kind], ...patch } }),
  })
  const [imap, smtp] = [server('imap'), server('smtp')]
  return (
    <>
      <SignInFields isFirst {...imap} />
      <ServerFields label={t('IMAP server')} {...imap} />
      <ServerFields label={t('SMTP server')} {...smtp} />
      <Checkbox checked={isSendingApart} onCheckedChange={isSendingApart => change({ isSendingApart })}>
        {t('Sending needs another name or password')}
      </Checkbox>
      {isSendingApart && <SignInFields {...smtp} />}
    </>
  )
}

interface ServerFieldsProps {
  /**
   * Named after the IMAP server, but the SMTP one has the same shape and comes through here too.
   */
  server: MailboxForm['imap']
  change: (patch: Partial<MailboxForm['imap']>) => void
}

/** `isFirst`: a dialog begins with them. */
function SignInFields({ server: { username, password }, change, isFirst }: ServerFieldsProps & { isFirst?: boolean }) {
  const t = useText()
  // The name is mostly the address, which is known by then: whoever types on at once would write the password over it.
  const [isNamed] = useState(!!username)
  return (
    <>
      <FormField label={t('User name')}>
        <Input
          dir="ltr"
          autoComplete="off"
          maxLength={320}
          value={username}
          onChange={({ target }) => change({ username: target.value })}
        />
      </FormField>
      <FormField label={t('Password')}>
        <Input
          type="password"
          dir="ltr"
          // oxlint-disable-next-line jsx-a11y/no-autofocus -- nothing but the password is missing
          autoFocus={isFirst && isNamed}
          autoComplete="new-password"
          maxLength={1000}
          value={password}
          onChange={({ target }) => change({ password: target.value })}
        />
      </FormField>
    </>
  )
}

/**
 * The port stays text while people type, and its range is tested in isComplete. Digits are made
 * Latin before the rest is stripped, because \D matches all but 0 to 9 and would delete Persian
 * digits too. Typing "58a7" leaves "587".
 */
function ServerFields({ label, server: { host, port }, change }: ServerFieldsProps & { label: string }) {
  const t = useText()
  return (
    <div className="mailbox-server">
      <FormField label={label}>
        <Input dir="ltr" maxLength={255} value={host} onChange={({ target }) => change({ host: target.value })} />
      </FormField>
      <FormField label={t('Port')}>
        <Input
          dir="ltr"
          inputMode="numeric"
          maxLength={5}
          value={port}
          onChange={({ target }) => change({ port: toLatinDigits(target.value).replace(/\D/g, '') })}
        />
      </FormField>
    </div>
  )
}
