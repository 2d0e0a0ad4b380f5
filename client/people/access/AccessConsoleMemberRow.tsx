/*
 * Shows one member in the access console, with controls for their role, their access and their
 * direct permissions. Role changes and removal go through the shared `actions`, while direct
 * permissions are saved here by `save`, which granting and revoking both use. The direct list is
 * derived from `row` on each render and not copied into state, so a chip comes or goes only when a
 * new row arrives. Owners get a plain badge and none of the controls.
 */
import { useState } from 'react'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/people/access/copy.ts'
import { updateMembershipPermissions } from '#client/people/data.ts'
import { personalPermissions } from '#client/people/personalPermissions.ts'
import { RoleOptions } from '#client/people/RoleOptions.tsx'
import type { MemberActions } from '#client/people/useMemberActions.tsx'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { RiridaClose } from '#client/ui/icons/RiridaClose.ts'
import { Badge } from '#client/ui/kit/Badge.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { Chip } from '#client/ui/kit/Chip.tsx'
import {
  Select,
  SelectContent,
  SelectGroup,
  SelectItem,
  SelectLabel,
  SelectTrigger,
  SelectValue,
} from '#client/ui/kit/Select.tsx'
import { Switch } from '#client/ui/kit/Switch.tsx'
import { Face } from '#client/ui/people/PersonAvatar.tsx'
import { PERMISSION_LABELS } from '#common/access/permissionCatalogue.ts'
import { listGrantedPermissions, normalizePermissions } from '#common/access/permissions.ts'
import { pickLanguageText } from '#common/core/text/language.ts'
import { formatNumber } from '#common/core/text/numbers.ts'
import type { PeopleRow } from '#common/people/peopleRows.ts'
import { readSwitch } from '#common/roles/permissionSwitch.ts'
import { allowsEverything } from '#common/roles/roleLevels.ts'
import { countPermissions } from '#common/roles/workspacePermissions.ts'

interface AccessConsoleMemberRowProps {
  workspaceId: string
  row: PeopleRow
  actions: MemberActions
}

/** A member with their role, and what they may do beside it. */
export function AccessConsoleMemberRow({ workspaceId, row, actions }: AccessConsoleMemberRowProps) {
  const t = useText()
  const { language } = useLanguage()
  // An empty string means that nothing is chosen: the placeholder shows and the grant button is
  // disabled.
  const [chosen, setChosen] = useState('')
  // Set while a direct permission is being saved. It blocks the chips, the grant button and the
  // access switch, since a second save would start from the same old list and could drop the first
  // change.
  const [isBusy, setIsBusy] = useState(false)
  const { name, email, avatar_url, role, is_owner } = row
  // The granted keys as a list, the form in which they are sent back.
  const direct = listGrantedPermissions(normalizePermissions(row.permissions))
  // Takes its type from the items of `personalPermissions`, but also serves the chips, which build
  // such an item from `PERMISSION_LABELS`. A key without an entry there is shown as it is.
  const labelOf = ({ label, labelFa, labelTr }: (typeof personalPermissions)[number]['items'][number]) =>
    pickLanguageText(language, label, labelFa, labelTr)

  // `permissions` is the complete new list, not a difference. With `a` and `b` granted, adding `c`
  // sends `a, b, c`, and revoking `a` sends `b` alone. The result tells the caller whether it
  // worked, as `attempt` is given the messages for both outcomes.
  async function save(permissions: string[], done: string) {
    setIsBusy(true)
    const isSaved = await attempt(
      () => updateMembershipPermissions({ workspace_id: workspaceId, membership_id: row.id, permissions }),
      { done, failed: t('Permissions not saved') },
    )
    setIsBusy(false)
    return isSaved
  }
  async function grant() {
    // The choice is cleared only after success, so a failed grant can be tried again without
    // choosing anew.
    if (await save([...direct, chosen], t('Permission granted'))) setChosen('')
  }

  // The access switch is always drawn as on: turning it off merely calls `actions.remove`, and the
  // switch itself does not move. The role badge reads "All" for a role that allows everything,
  // otherwise the number of its permissions, and 0 without a role. In the list of permissions,
  // those already granted directly and those the role fixes are disabled. One that the role merely
  // grants, without fixing it, can still be chosen.
  return (
    <li className="grid gap-sm border-b border-grid py-md">
      <div className="flex flex-wrap items-center gap-sm">
        <Face name={name} src={avatar_url} size={28} />
        <span className="flex min-w-0 flex-1 basis-[180px] flex-col">
          <bdi className="truncate font-medium">{name}</bdi>
          {name !== email && <bdi className="truncate type-caption text-muted">{email}</bdi>}
        </span>
        {is_owner ? (
          <Badge variant="secondary">{t('Owner')}</Badge>
        ) : (
          <>
            <Select value={role?.id ?? ''} onValueChange={id => void actions.changeRole(row, id)}>
              <SelectTrigger className="w-[150px]" aria-label={t('Role of {0}', name)}>
                <SelectValue placeholder={t('Role')} />
              </SelectTrigger>
              <RoleOptions roles={actions.roles} />
            </Select>
            <Switch
              checked
              disabled={isBusy}
              aria-label={t('Remove access for {0}', name)}
              onCheckedChange={() => void actions.remove(row)}
            >
              {t('Active')}
            </Switch>
          </>
        )}
      </div>
      {!is_owner && (
        <div className="flex flex-wrap items-center gap-xs ps-[36px]">
          <Badge variant="outline">
            {t('Role')}:{' '}
            {role && allowsEverything(role) ? t('All') : formatNumber(role ? countPermissions(role) : 0, language)}
          </Badge>
          {!direct.length && <span className="type-caption text-muted">{t('No direct grants')}</span>}
          {direct.map(key => (
            <Chip
              key={key}
              disabled={isBusy}
              title={t('Revoke direct permission')}
              onClick={() =>
                void save(
                  direct.filter(each => each !== key),
                  t('Permission revoked'),
                )
              }
            >
              {PERMISSION_LABELS[key] ? labelOf({ key, ...PERMISSION_LABELS[key] }) : key}
              <RiridaClose aria-hidden />
            </Chip>
          ))}
          <span className="ms-auto flex items-center gap-xs">
            <Select value={chosen} onValueChange={setChosen}>
              <SelectTrigger className="w-[200px]" aria-label={t('Permission for {0}', name)}>
                <SelectValue placeholder={t('Give one permission')} />
              </SelectTrigger>
              <SelectContent>
                {personalPermissions.map(({ items, ...group }) => (
                  <SelectGroup key={group.label}>
                    <SelectLabel>{pickLanguageText(language, group.label, group.labelFa, group.labelTr)}</SelectLabel>
                    {items.map(item => (
                      <SelectItem
                        key={item.key}
                        value={item.key}
                        disabled={direct.includes(item.key) || (role && readSwitch(role, item).isFixed)}
                      >
                        {labelOf(item)}
                      </SelectItem>
                    ))}
                  </SelectGroup>
                ))}
              </SelectContent>
            </Select>
            <Button variant="secondary" disabled={!chosen} busy={isBusy} onClick={() => void grant()}>
              {t('Grant')}
            </Button>
          </span>
        </div>
      )}
    </li>
  )
}
