/*
 * Shows the people of a workspace with search, filters, sorting and paging, and opens the dialogs
 * that act on them. Rows from `usePeople` pass through the filters, an optional reversal and
 * `pageOf`, and the resulting page is drawn as cards on a phone or as a table elsewhere. Filters,
 * search and order are local state, while the page size is a stored preference. `useMemberActions`
 * holds whose profile, permissions or password is open: the rows call into it, and the panels at
 * the end are drawn from it. The URL can preset the search and open the invitation.
 */
import { useMemo, useState } from 'react'
import { useNavigate, useSearchParams } from 'react-router'
import { requireAccessPassword } from '#client/admin/shared/requireAccessPassword.ts'
import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { usePreference } from '#client/core/device/usePreference.ts'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/people/copy.ts'
import { CreateAccountDialog } from '#client/people/CreateAccountDialog.tsx'
import { InviteDialog } from '#client/people/InviteDialog.tsx'
import { InviteLinks } from '#client/people/InviteLinks.tsx'
import { PasswordDialog } from '#client/people/PasswordDialog.tsx'
import { PeopleListRow, PersonCard } from '#client/people/PeopleListRow.tsx'
import { PermissionsDialog } from '#client/people/PermissionsDialog.tsx'
import { PersonPanel } from '#client/people/PersonPanel.tsx'
import { PageTurner } from '#client/people/shared/PageTurner.tsx'
import { TeamFilter } from '#client/people/shared/TeamFilter.tsx'
import { usePeople } from '#client/people/shared/usePeople.ts'
import { useLastActiveText } from '#client/people/useLastActiveText.ts'
import { useMemberActions } from '#client/people/useMemberActions.tsx'
import { RiridaPlainPeople } from '#client/ui/icons/RiridaPlainPeople.ts'
import { RiridaPlus } from '#client/ui/icons/RiridaPlus.ts'
import { RiridaSortAZ } from '#client/ui/icons/RiridaSortAZ.ts'
import { RiridaSortZA } from '#client/ui/icons/RiridaSortZA.ts'
import { RiridaTeams } from '#client/ui/icons/RiridaTeams.ts'
import { AppPageHeader } from '#client/ui/kit/AppPageHeader.tsx'
import { AppSegmentedControl } from '#client/ui/kit/AppSegmentedControl.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { RiridaSearchInput } from '#client/ui/kit/RiridaSearchInput.tsx'
import { SectionHeader } from '#client/ui/kit/SectionHeader.tsx'
import { UnreadRecords } from '#client/ui/loaders/UnreadRecords.tsx'
import { resolvePresenceStatus } from '#client/ui/people/presence.ts'
import { useUserPresence } from '#client/ui/people/useUserPresence.ts'
import { Table, TableBody, TableHead, TableHeader, TableRow } from '#client/ui/table/Table.tsx'
import { usePhoneLayout } from '#client/ui/viewport/usePhoneLayout.ts'
import { lookFor } from '#common/core/words.ts'
import { formatMemberCount } from '#common/people/memberCount.ts'
import { PAGE_SIZES, pageOf, readPageSize } from '#common/people/pageSizes.ts'
import { PEOPLE_FILTERS, type PeopleFilter, type PeopleRow } from '#common/people/peopleRows.ts'

/**
 * The key order of `PEOPLE_FILTERS` is the order of the segments on screen. `counts` is built from
 * this same array and matched to it by index, so both must keep going through `filters`. The cast
 * is needed because `Object.keys` is typed as plain strings.
 */
const filters = Object.keys(PEOPLE_FILTERS) as PeopleFilter[]
/**
 * A stored value that `readPageSize` turns down with null or undefined falls back to the first
 * size on offer.
 */
const readOwnPageSize = (stored: unknown) => readPageSize(stored) ?? PAGE_SIZES[0]

/** Who belongs to the workspace or is invited, and what can be done about them. */
export default function PeopleDirectory({ embedded = false }: { embedded?: boolean }) {
  const t = useText()
  const { language } = useLanguage()
  const { user } = useAuth()
  const navigate = useNavigate()
  const { canInviteMembers, canManageMembers, canManageTeams } = useWorkspaceAccess()
  // `reloadDirectory` and `reloadRest` serve as flags as well as callbacks: while one is set, its
  // notice with a retry stands above the list, and the rows that did load stay usable.
  const { workspace, rows, links, roles, teams, isLoading, error, reload, reloadDirectory, reloadRest } = usePeople()
  const [parameters, setParameters] = useSearchParams()
  const wanted = parameters.get('search') ?? ''
  // The search term last taken from the URL. Comparing it with `wanted` tells a new link from an
  // ordinary render, so typing is not overwritten by the old parameter.
  const [asked, setAsked] = useState(wanted)
  // Starts from the URL but then lives on its own: typing changes this state and leaves the
  // address as it was.
  const [search, setSearch] = useState(wanted)
  const [status, setStatus] = useState<PeopleFilter>('all')
  const [team, setTeam] = useState('all')
  const [isDescending, setIsDescending] = useState(false)
  // The page asked for. `pageOf` answers with the page it really opened, and that one goes to the
  // pager, not this number.
  const [page, setPage] = useState(1)
  const [pageSize, setPageSize] = usePreference('ririda:people-page-size', readOwnPageSize)
  // Null means closed, an empty string opens the invitation without an address, and any other
  // string opens it with that address filled in. Tests must therefore compare with null, since an
  // empty string is falsy.
  const [invited, setInvited] = useState<string | null>(null)
  const [isCreating, setIsCreating] = useState(false)
  const lastActiveText = useLastActiveText()
  const isPhone = usePhoneLayout()
  // `onInvite` gets the bare setter, so an action that passes an address opens the invitation
  // dialog of this page with it.
  const actions = useMemberActions({ workspace, rows, roles, links, onInvite: setInvited })

  // State is set during render here, which React answers by rendering again at once. `asked` has
  // to change in the same step, or the condition would stay true and the component would loop.
  // Going from `?search=ann` to `?search=bob` makes the search "bob"; dropping the parameter
  // afterwards only updates `asked` and leaves "bob" in the field.
  if (wanted !== asked) {
    setAsked(wanted)
    if (wanted) setSearch(wanted)
  }
  // Holds for as long as the parameter is in the address, so a link can open the dialog, but only
  // for those who may invite.
  const isInviteAsked = canInviteMembers && parameters.get('simpleAction') === 'invite'
  // Clears both reasons for the dialog to be open. With only `invited` reset, a dialog opened by
  // link would stay, because the parameter would still ask for it. Replacing the history entry
  // keeps the Back button from returning to an address that opens it again.
  function closeInvitation() {
    setInvited(null)
    if (parameters.has('simpleAction'))
      setParameters(
        now => {
          // Removes this one parameter, so that others such as `search` survive.
          now.delete('simpleAction')
          return now
        },
        { replace: true },
      )
  }

  /** What narrows the list or turns it round begins at its top. */
  const fromTop =
    <Value,>(set: (value: Value) => void) =>
    (value: Value) => {
      // React batches both updates of one event, so the new filter is not drawn with the old page
      // number in between.
      set(value)
      setPage(1)
    }

  // The same for as long as somebody types.
  const counts = useMemo(() => filters.map(filter => rows.filter(PEOPLE_FILTERS[filter]).length), [rows])
  // Either false or the trimmed, lower-case text. A search with "@" is matched as part of the
  // email: " Ann@" becomes "ann@". Only the search is lowered here, so the match counts on emails
  // in the rows being lower case already. Anything without "@" goes to `lookFor` and the row's
  // `searchWords`.
  const address = search.includes('@') && search.trim().toLowerCase()
  const fits = lookFor(search)
  const isMeant = ({ email, searchWords }: PeopleRow) => (address ? email.includes(address) : fits(searchWords))
  // All three conditions must hold, and "all" or an empty search lifts its own. `filter` also
  // yields a new array, which the reversal below depends on.
  const found = rows.filter(
    row =>
      PEOPLE_FILTERS[status](row) &&
      (team === 'all' || row.teams.some(({ id }) => id === team)) &&
      (!search || isMeant(row)),
  )
  // `reverse` works in place. It may do so on `found`, whereas on `rows` it would turn round the
  // data shared with `counts` and the dialogs, and again on each render.
  if (isDescending) found.reverse()
  // Paging comes last, after filtering and ordering. Cutting the page earlier would search and
  // turn round a single page instead of the whole list.
  const { page: open, rows: shown } = pageOf(found, page, pageSize)
  // Presence is asked for the visible page alone, and there only for active people: `flatMap`
  // drops a row that returns an empty array. A page with eight active people and two invited ones
  // asks for eight emails.
  const { presence } = useUserPresence({
    workspaceId: workspace?.id,
    emails: shown.flatMap(row => (row.normalizedStatus === 'ACTIVE' ? row.email : [])),
    currentUserEmail: user?.email,
  })
  function lastActiveOf({ email }: PeopleRow) {
    const { isOnline, lastSeenAt, leave } = resolvePresenceStatus(presence[email], {
      isCurrentUser: email === user?.email,
    })
    // Leave goes before presence, so somebody on leave reads as such even while they are online.
    if (leave) return t('On leave')
    return isOnline ? t('Here now') : lastActiveText(lastSeenAt)
  }
  // Indexed by `PeopleFilter` below, so a new filter needs a label here before the types agree.
  const labels = { all: t('All people'), active: t('Active'), guests: t('Guests'), deactivated: t('Deactivated') }

  // Undefined during the first load, so that the header does not claim an empty workspace. A later
  // reload keeps the number, as rows are there already. It counts all rows, whatever the filters
  // hide.
  const count = isLoading && !rows.length ? undefined : formatMemberCount(rows.length, language)
  // Shared by both headers, which differ only in layout. The account dialog opens only if
  // `requireAccessPassword` returns true, and a click does nothing while there is no workspace
  // yet.
  const buttons = (
    <>
      {canManageMembers && (
        <Button variant="outline" onClick={() => workspace && setIsCreating(requireAccessPassword(workspace))}>
          {t('Create account')}
        </Button>
      )}
      {canInviteMembers && (
        <Button onClick={() => setInvited('')}>
          <RiridaPlus size={16} />
          {t('Invite people')}
        </Button>
      )}
    </>
  )

  // Loading or an error takes the place of the list only when there are no rows; otherwise the
  // rows stay on screen. The dialogs at the end are mounted only while open, so each opening
  // starts with fresh local state.
  return (
    <>
      {embedded ? (
        <SectionHeader
          title={t('People')}
          description={count}
          action={<span className="flex flex-wrap gap-sm">{buttons}</span>}
        />
      ) : (
        <AppPageHeader icon={RiridaPlainPeople} title={t('People')} description={count} actions={buttons} />
      )}
      <div className="flex flex-wrap items-center gap-md">
        <AppSegmentedControl
          ariaLabel={t('Status')}
          value={status}
          onValueChange={fromTop(setStatus)}
          options={filters.map((value, at) => ({ value, label: labels[value], count: counts[at] }))}
        />
        <RiridaSearchInput
          value={search}
          aria-label={t('Search people')}
          placeholder={t('Search people')}
          className="w-auto flex-[0_1_280px] max-md:flex-[1_1_100%]"
          onChange={event => fromTop(setSearch)(event.target.value)}
        />
        {teams.length > 0 && <TeamFilter teams={teams} value={team} onChange={fromTop(setTeam)} />}
        {canManageTeams && (
          <RiridaIconButton label={t('Manage teams')} onClick={() => void navigate(createPageUrl('Teams'))}>
            <RiridaTeams size={16} />
          </RiridaIconButton>
        )}
        <RiridaIconButton
          label={isDescending ? t('Sort from A to Z') : t('Sort from Z to A')}
          onClick={() => fromTop(setIsDescending)(!isDescending)}
        >
          {isDescending ? <RiridaSortZA size={16} /> : <RiridaSortAZ size={16} />}
        </RiridaIconButton>
      </div>
      {!rows.length && (isLoading || error) ? (
        <UnreadRecords error={error} reload={reload} />
      ) : (
        <>
          {reloadDirectory && <Notice onRetry={reloadDirectory}>{t('Names and teams could not be loaded.')}</Notice>}
          {reloadRest && <Notice onRetry={reloadRest}>{t('Invitations and roles could not be loaded.')}</Notice>}
          {isPhone ? (
            <ul aria-label={t('People')}>
              {shown.map(row => (
                <PersonCard key={row.id} row={row} lastActive={lastActiveOf(row)} actions={actions} />
              ))}
            </ul>
          ) : (
            <Table>
              <TableHeader>
                <TableRow>
                  <TableHead>{t('Person')}</TableHead>
                  <TableHead>{t('Role')}</TableHead>
                  <TableHead>{t('Team')}</TableHead>
                  <TableHead>{t('Status')}</TableHead>
                  <TableHead>{t('Last active')}</TableHead>
                  <TableHead />
                </TableRow>
              </TableHeader>
              <TableBody>
                {shown.map(row => (
                  <PeopleListRow
                    key={row.id}
                    row={row}
                    areTeamsUnread={!!reloadDirectory}
                    lastActive={lastActiveOf(row)}
                    actions={actions}
                  />
                ))}
              </TableBody>
            </Table>
          )}
          {!found.length && <p className="text-muted">{t('Nobody fits. Try another name or filter.')}</p>}
          <PageTurner
            count={found.length}
            page={open}
            setPage={setPage}
            pageSize={pageSize}
            setPageSize={size => setPageSize(() => size)}
          />
          {canInviteMembers && <InviteLinks links={links} roles={roles} actions={actions} />}
        </>
      )}
      {workspace && (invited !== null || isInviteAsked) && (
        <InviteDialog
          workspaceId={workspace.id}
          address={invited ?? ''}
          rows={rows}
          roles={roles}
          onClose={closeInvitation}
        />
      )}
      {workspace && isCreating && (
        <CreateAccountDialog
          workspaceId={workspace.id}
          rows={rows}
          roles={roles}
          onClose={() => setIsCreating(false)}
        />
      )}
      {actions.profile && (
        <PersonPanel row={actions.profile} lastActive={lastActiveOf(actions.profile)} actions={actions} />
      )}
      {workspace && actions.permissionsOf && (
        <PermissionsDialog workspaceId={workspace.id} row={actions.permissionsOf} onClose={actions.closePermissions} />
      )}
      {workspace && actions.passwordOf && (
        <PasswordDialog workspaceId={workspace.id} row={actions.passwordOf} onClose={actions.closePassword} />
      )}
    </>
  )
}
