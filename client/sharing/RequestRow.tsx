import { type ReactNode, useState } from 'react'
import { Link, useNavigate } from 'react-router'
import { useRecord } from '#client/core/data/useRecord.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/sharing/copy.ts'
import { beginSession, decideAccess } from '#client/sharing/data.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { PersonAvatar } from '#client/ui/people/PersonAvatar.tsx'
import { defaultResourcePath, resourceKindLabel } from '#common/access/sharing.ts'
import type { RecordOf } from '#common/core/records.ts'
import { joinFacts } from '#common/core/text/joinFacts.ts'
import type { MemberDirectoryEntry } from '#common/people/memberDirectory.ts'
import type { SharedKind } from '#common/sharing/functions.ts'
import type { ItemAccessStatus } from '#common/sharing/records.ts'

const statuses = {
  PENDING: 'Awaiting decision',
  DENIED: 'Request denied',
  ONCE: 'Approved for one use',
  ALWAYS: 'Ongoing access approved',
  SESSION: 'Viewing session',
  USED: 'Permission used',
  REVOKED: 'Access revoked',
} as const satisfies Record<ItemAccessStatus, string>

/** Whether what was asked for is open to the person. */
const isUsable = (status: ItemAccessStatus) => ['ONCE', 'ALWAYS', 'SESSION'].includes(status)

/** The name of the item, as far as the person sees it. */
function useItemName(kind: SharedKind, id: string) {
  const { record } = useRecord(kind as 'List', id)
  const { name = '', title = name } = (record ?? {}) as { name?: string; title?: string }
  return title
}

interface RowProps {
  kind: SharedKind
  id: string
  /** Stands in place of the item, where only one is spoken of. */
  title?: string
  picture?: ReactNode
  details: string[]
  children?: ReactNode
}

function Row({ kind, id, title, picture, details, children }: RowProps) {
  const t = useText()
  const { language } = useLanguage()
  const name = useItemName(kind, id)
  return (
    <li className="flex flex-wrap items-center gap-sm py-sm">
      {picture}
      <div className="min-w-0 flex-1 basis-[240px]">
        {title ? (
          <strong className="block truncate">
            <bdi className="block truncate">{title}</bdi>
          </strong>
        ) : name ? (
          <Link to={defaultResourcePath(kind, id)} className="block truncate">
            <strong>
              <bdi>{name}</bdi>
            </strong>
          </Link>
        ) : (
          <strong>{t('Item access')}</strong>
        )}
        <p className="truncate type-caption text-muted">
          {joinFacts([...details, title ? '' : resourceKindLabel(kind, language)])}
        </p>
      </div>
      {children}
    </li>
  )
}

interface RequestRowProps {
  request: RecordOf<'ItemAccessRequest'>
  person?: MemberDirectoryEntry
  /** It stands where the item is spoken of anyway. */
  isWithItem?: boolean
}

/** What somebody asks for, for those who decide about it, or what came of that. */
export function RequestRow({ request, person, isWithItem }: RequestRowProps) {
  const t = useText()
  const [isBusy, setIsBusy] = useState(false)
  const { id, kind, item_id, requester_email, asked_from, action, status } = request

  async function decide(decision: Parameters<typeof decideAccess>[0]['decision']) {
    setIsBusy(true)
    await attempt(() => decideAccess({ request_id: id, decision }), { failed: t('This request could not be updated.') })
    setIsBusy(false)
  }

  const name = person?.name ?? requester_email
  const details = [
    isWithItem ? '' : name,
    asked_from ? t('Not in this workspace') : '', // the end of a long line may be cut
    action === 'EDIT' ? t('Edit') : t('View'),
    t(statuses[status]),
  ]
  return (
    <Row
      kind={kind}
      id={item_id}
      title={isWithItem ? name : undefined}
      picture={<PersonAvatar profile={person ?? { email: requester_email }} size={28} />}
      details={details}
    >
      {status === 'PENDING' ? (
        <div className="flex flex-wrap gap-xs">
          {!asked_from && (
            <Button size="sm" variant="secondary" disabled={isBusy} onClick={() => void decide('ONCE')}>
              {t('Allow once')}
            </Button>
          )}
          <Button size="sm" variant="secondary" disabled={isBusy} onClick={() => void decide('ALWAYS')}>
            {asked_from ? t('Invite as a guest') : t('Always allow for this item')}
          </Button>
          <Button size="sm" variant="ghost" disabled={isBusy} onClick={() => void decide('DENIED')}>
            {t('Deny request')}
          </Button>
        </div>
      ) : (
        isUsable(status) && (
          <Button size="sm" variant="secondary" disabled={isBusy} onClick={() => void decide('REVOKED')}>
            {t('Revoke access')}
          </Button>
        )
      )}
    </Row>
  )
}

/** What the person has asked for. */
export function OwnRequestRow({ request }: { request: RecordOf<'AccessRequest'> }) {
  const t = useText()
  const { kind, item, action, status, is_elsewhere } = request
  const navigate = useNavigate()
  const details = [action === 'EDIT' ? t('Edit') : t('View'), t(statuses[status])]
  /** The hour for which something was opened begins now. */
  const open = () =>
    attempt(
      async () => {
        if (status === 'ONCE') await beginSession({ request_id: request.id })
        await navigate(defaultResourcePath(kind, item))
      },
      { failed: t('This request could not be updated.') },
    )
  return (
    <Row kind={kind} id={item} details={details}>
      {!is_elsewhere && isUsable(status) && (
        <Button size="sm" variant="secondary" onClick={() => void open()}>
          {t('Open item')}
        </Button>
      )}
    </Row>
  )
}
