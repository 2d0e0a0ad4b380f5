import { useState, useSyncExternalStore } from 'react'
import { useRecords } from '#client/core/data/useRecords.ts'
import { canonicalAppUrl } from '#client/core/navigation/signInTransfer.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import { localizeUiError } from '#client/core/text/localizeUiError.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/sharing/copy.ts'
import { createSharing } from '#client/sharing/createSharing.ts'
import { HolderRow } from '#client/sharing/HolderRow.tsx'
import type { OpenedSharing } from '#client/sharing/shared/openSharing.ts'
import { useShellContext } from '#client/shell/shared/ShellContext.ts'
import { localizeBuiltinListName } from '#client/ui/destination/localizeBuiltinListName.ts'
import { usePlaces } from '#client/ui/destination/usePlaces.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { toast } from '#client/ui/feedback/toast.ts'
import { useRemovalConfirmation } from '#client/ui/feedback/useRemovalConfirmation.ts'
import { RiridaLink } from '#client/ui/icons/RiridaLink.ts'
import { RiridaRoles } from '#client/ui/icons/RiridaRoles.ts'
import { RiridaShare } from '#client/ui/icons/RiridaShare.ts'
import { RiridaTeams } from '#client/ui/icons/RiridaTeams.ts'
import { Avatar } from '#client/ui/kit/Avatar.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { Dialog, DialogClose, DialogContent, DialogFooter, DialogHeader, DialogTitle } from '#client/ui/kit/Dialog.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import {
  Select,
  SelectContent,
  SelectGroup,
  SelectItem,
  SelectLabel,
  SelectTrigger,
  SelectValue,
} from '#client/ui/kit/Select.tsx'
import { Skeleton } from '#client/ui/kit/Skeleton.tsx'
import { Switch } from '#client/ui/kit/Switch.tsx'
import { PeopleMultiPicker } from '#client/ui/people/PeopleMultiPicker.tsx'
import { PersonAvatar } from '#client/ui/people/PersonAvatar.tsx'
import { useMemberDirectory } from '#client/ui/people/useMemberDirectory.ts'
import { writeClipboardText } from '#client/ui/text/writeClipboardText.ts'
import { normalizeEmail } from '#common/access/principals.ts'
import type { Level } from '#common/access/reach.ts'
import { defaultResourcePath } from '#common/access/sharing.ts'
import type { Holder, Principal } from '#common/sharing/functions.ts'

interface SharingDialogProps extends OpenedSharing {
  onClose: () => void
}

/** Says who reaches a space, a folder, a list or a task, and lets those who manage it change that. */
export default function SharingDialog({ kind, item, onClose }: SharingDialogProps) {
  const t = useText()
  const { language } = useLanguage()
  const { id } = item
  const [store] = useState(() => createSharing({ kind, id }))
  const { sharing, error } = useSyncExternalStore(store.subscribe, store.getSnapshot)
  const name = localizeBuiltinListName('title' in item ? item.title : item.name, language)

  const copyLink = () =>
    attempt(
      async () => {
        await writeClipboardText(canonicalAppUrl('tasks', defaultResourcePath(kind, id)))
        toast({ title: t('Link copied') })
      },
      { failed: t('Could not copy link. Try again.') },
    )

  return (
    <Dialog open onOpenChange={isOpen => isOpen || onClose()}>
      <DialogContent className="md:w-[560px]" aria-describedby={undefined}>
        <DialogHeader icon={<RiridaShare size={18} />}>
          <div className="min-w-0">
            <DialogTitle className="truncate" title={name}>
              {t('Share “{0}”', name)}
            </DialogTitle>
            <Location item={item} />
          </div>
        </DialogHeader>
        <div className="mt-lg grid gap-lg">
          {!!error && (
            <Notice
              tone="danger"
              action={
                <Button size="sm" onClick={store.reload}>
                  {t('Try again')}
                </Button>
              }
            >
              {t('Who can open this could not be loaded.')} {localizeUiError(error)}
            </Notice>
          )}
          {sharing ? <People kind={kind} item={item} store={store} sharing={sharing} /> : !error && <Waiting />}
        </div>
        <DialogFooter>
          <Button variant="ghost" className="me-auto" onClick={() => void copyLink()}>
            <RiridaLink size={16} />
            {t('Copy link')}
          </Button>
          <DialogClose>
            <Button>{t('Done')}</Button>
          </DialogClose>
        </DialogFooter>
      </DialogContent>
    </Dialog>
  )
}

/** What the item lies in, as far as the person sees it. */
function Location({ item }: Pick<OpenedSharing, 'item'>) {
  const t = useText()
  const { spaces, folders, lists } = usePlaces(item.workspace_id ?? undefined)
  const { space_id, folder_id, list_id } = item as { space_id?: string; folder_id?: string; list_id?: string }
  const names = [
    spaces.find(({ id }) => id === space_id),
    folders.find(({ id }) => id === folder_id),
    lists.find(({ id }) => id === list_id),
  ].flatMap(place => (place ? [place.name] : []))
  if (!names.length) return null
  return (
    <p aria-label={t('Shared resource location')} className="truncate type-caption text-muted">
      {names.map((name, at) => (
        <span key={name}>
          {at > 0 && ' / '}
          <bdi>{name}</bdi>
        </span>
      ))}
    </p>
  )
}

interface PeopleProps extends OpenedSharing {
  store: ReturnType<typeof createSharing>
  sharing: NonNullable<ReturnType<ReturnType<typeof createSharing>['getSnapshot']>['sharing']>
}

function People({ kind, item, store, sharing }: PeopleProps) {
  const t = useText()
  const { user } = useAuth()
  const shell = useShellContext()
  const { confirmRemoval } = useRemovalConfirmation()
  const workspaceId = item.workspace_id ?? undefined
  const { members, teams, isLoading } = useMemberDirectory(workspaceId)
  const { records: roles } = useRecords('Role', { limit: 500 }, { workspaceId })
  const workspace = shell?.workspaces.find(({ id }) => id === workspaceId)
  const { isOpen, privateParent, canManage, holders } = sharing

  const own = normalizeEmail(user?.email)
  const memberOf = new Map(members.map(member => [member.email, member]))
  const groupOf = ({ type, id }: Principal) =>
    (type === 'TEAM' ? teams : roles).find(group => group.id.toLowerCase() === id.toLowerCase())
  const nameOf = (holder: Principal) =>
    (holder.type === 'USER' ? memberOf.get(holder.id)?.name : groupOf(holder)?.name) ?? holder.id
  const rank = ({ type, id }: Holder) => (id === own ? 0 : type === 'USER' ? 2 : 1)
  const listed = holders.toSorted((one, other) => rank(one) - rank(other) || nameOf(one).localeCompare(nameOf(other)))

  const add = (who: Principal) =>
    attempt(() => store.share(who, 'EDIT'), {
      done: kind === 'List' ? t('Access added to this List only') : t('Access added'),
      failed: t('Could not add access'),
    })
  const changeLevel = (who: Principal, level: Level) =>
    attempt(() => store.share(who, level), { failed: t('Could not update access') })
  async function remove(who: Principal) {
    if (!(await confirmRemoval(nameOf(who), t('This removes access to this item.')))) return
    await attempt(() => store.share(who, null), {
      done: t('Access removed'),
      failed: t('Could not remove access'),
    })
  }

  const isHeld = (type: Principal['type'], id: string) =>
    holders.some(holder => holder.type === type && !holder.from && holder.id === id.toLowerCase())
  const groups = [
    { type: 'TEAM', label: t('Teams'), records: teams },
    { type: 'ROLE', label: t('Roles'), records: roles },
  ] as const
  return (
    <>
      {canManage && (
        <div>
          <div className="grid gap-sm md:grid-cols-2">
            <PeopleMultiPicker
              selectionMode="single"
              fitTrigger
              members={members.filter(({ email }) => email !== own && !isHeld('USER', email))}
              loading={isLoading}
              ariaLabel={t('Add a person')}
              emptyLabel={t('Add a person')}
              secondaryLabel={t('Workspace members')}
              onToggle={email => void add({ type: 'USER', id: email })}
            />
            <Select
              value=""
              onValueChange={value => {
                const [type, id] = value.split(/:(.*)/s) as ['TEAM' | 'ROLE', string]
                void add({ type, id })
              }}
            >
              <SelectTrigger aria-label={t('Add a team or role')}>
                <SelectValue placeholder={t('Add a team or role')} />
              </SelectTrigger>
              <SelectContent>
                {groups.map(
                  ({ type, label, records }) =>
                    records.length > 0 && (
                      <SelectGroup key={type}>
                        <SelectLabel>{label}</SelectLabel>
                        {records.map(({ id, name }) => (
                          <SelectItem key={id} value={`${type}:${id}`} disabled={isHeld(type, id)}>
                            <bdi>{name}</bdi>
                          </SelectItem>
                        ))}
                      </SelectGroup>
                    ),
                )}
              </SelectContent>
            </Select>
          </div>
          {isOpen && kind !== 'Space' && kind !== 'Task' && (
            <p className="rd-hint">{t('If you add somebody, only the people listed here keep access.')}</p>
          )}
        </div>
      )}
      <Switch
        checked={isOpen}
        disabled={!canManage || !!privateParent}
        onCheckedChange={open => void attempt(() => store.open(open), { failed: t('Could not update access') })}
      >
        {t('Everyone in {0}', workspace?.name ?? t('the workspace'))}
        <span className="block type-caption text-muted">
          {privateParent
            ? t('The private place around this decides who can open it.')
            : isOpen
              ? t('All members of the workspace can open this.')
              : t('Only the people listed here can open this.')}
        </span>
      </Switch>
      {listed.length > 0 && (
        <ul aria-label={t('People with access')} className="-my-xs max-h-[40dvh] overflow-y-auto">
          {listed.map(holder => {
            const { type, id } = holder
            const member = memberOf.get(id)
            return (
              <HolderRow
                key={`${type}:${id}`}
                kind={kind}
                holder={holder}
                name={nameOf(holder)}
                detail={type === 'USER' ? id : type === 'TEAM' ? t('Team') : t('Workspace role')}
                picture={
                  type === 'USER' ? (
                    <PersonAvatar profile={member ?? { email: id }} size={28} />
                  ) : (
                    <Avatar size={28}>{type === 'TEAM' ? <RiridaTeams size={16} /> : <RiridaRoles size={16} />}</Avatar>
                  )
                }
                isSelf={id === own}
                isOwner={type === 'USER' && id === normalizeEmail(workspace?.owner_email)}
                canManage={canManage}
                onLevel={level => void changeLevel(holder, level)}
                onRemove={() => void remove(holder)}
              />
            )
          })}
        </ul>
      )}
    </>
  )
}

function Waiting() {
  const t = useText()
  return (
    <output aria-label={t('Loading…')} className="grid gap-md">
      {['w-full', 'w-2/3', 'w-1/2'].map(width => (
        <Skeleton key={width} className={width} />
      ))}
    </output>
  )
}
