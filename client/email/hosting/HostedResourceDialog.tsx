import './hosting.css'
import { useState } from 'react'
import { Link } from 'react-router'
import { getActiveWorkspaceId } from '#client/core/session/sessionStore.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import { useDates } from '#client/core/text/useDates.ts'
import { AboutResource } from '#client/email/hosting/AboutResource.tsx'
import { useText } from '#client/email/hosting/copy.ts'
import { reconcileHostedOperation, useHostedMail, useHostedOperations } from '#client/email/hosting/data.ts'
import { HostedOperationDialog } from '#client/email/hosting/HostedOperationDialog.tsx'
import { OwnerChoice } from '#client/email/hosting/OwnerChoice.tsx'
import { useResourceLabels } from '#client/email/hosting/useResourceLabels.ts'
import { PolicyEditors, type PolicyTab } from '#client/email/policies/PolicyEditors.tsx'
import { isOwnMailbox } from '#client/email/policies/useOwnHostedMailboxes.ts'
import { AccessCheckStatus } from '#client/email/shared/AccessCheckStatus.tsx'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'
import { Dialog, DialogContent, DialogDescription, DialogHeader, DialogTitle } from '#client/ui/kit/Dialog.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { mailboxPageHref } from '#client/ui/text/inAppLinks.ts'
import type { AskedOperation, ShownResource } from '#common/email/hosting/functions.ts'
import { hostedResourceOperations } from '#common/email/hosting/operations.ts'

interface HostedResourceDialogProps {
  id: string
  policyTab?: PolicyTab
  onClose: () => void
}

/** An address: how it stands, what can be done with it, what its mailbox does by itself, and what has been done. */
export default function HostedResourceDialog({ id, policyTab, onClose }: HostedResourceDialogProps) {
  const t = useText()
  const { answer, error, reload } = useHostedMail()
  const { stateOf } = useResourceLabels()
  const resource = answer?.resources.find(each => each.id === id)
  return (
    <Dialog open onOpenChange={isOpen => !isOpen && onClose()}>
      <DialogContent className="hosted-dialog">
        <DialogHeader>
          <DialogTitle>{resource ? <bdi>{resource.address}</bdi> : t('Email address')}</DialogTitle>
          <DialogDescription>
            {resource && (
              <>
                <AboutResource resource={resource} /> · {stateOf(resource)}
              </>
            )}
          </DialogDescription>
        </DialogHeader>
        {resource ? (
          <Resource resource={resource} others={answer!.resources} policyTab={policyTab} onClose={onClose} />
        ) : answer ? (
          <p>{t('This address is not there any more.')}</p>
        ) : (
          <AccessCheckStatus error={error} reload={reload} />
        )}
      </DialogContent>
    </Dialog>
  )
}

interface ResourceProps {
  resource: ShownResource
  others: ShownResource[]
  policyTab?: PolicyTab
  onClose: () => void
}

function Resource({ resource, others, policyTab, onClose }: ResourceProps) {
  const t = useText()
  const { user } = useAuth()
  const { labelOf } = useResourceLabels()
  const [tab, setTab] = useState(policyTab)
  const [target, setTarget] = useState('')
  const [asked, setAsked] = useState<AskedOperation>()
  const { id: resource_id, revision, domainRevision, canOperate, domainName } = resource
  const operations = canOperate ? hostedResourceOperations(resource) : []
  const targets = others.filter(
    each => each.kind === 'MAILBOX' && each.state === 'ACTIVE' && each.domainName === domainName,
  )
  const ask = (operation: Omit<AskedOperation, 'resource_id' | 'revision'>) =>
    setAsked({ resource_id, revision, ...(domainRevision && { domainRevision }), ...operation })
  const isOwn = isOwnMailbox(resource, user?.id)
  const deliversTo =
    resource.kind === 'ALIAS' && resource.state === 'ACTIVE'
      ? others.find(each => each.kind === 'MAILBOX' && each.connectionId === resource.connectionId)
      : undefined
  const needsTarget = operations.includes('ALIAS_CREATE')
  return (
    <>
      {resource.isIdle && resource.state === 'ACTIVE' && (
        <Notice tone="info">{t('Mail reaches it once its domain is active.')}</Notice>
      )}
      {deliversTo && (
        <p>
          {t('Deliver to')}: <bdi>{deliversTo.address}</bdi>
        </p>
      )}
      {needsTarget &&
        (targets.length ? (
          <ChoiceField
            label={t('Deliver to')}
            placeholder={t('Choose a mailbox')}
            value={target}
            onChange={setTarget}
            options={targets.map(({ id, address }) => [id, address] as const)}
          />
        ) : (
          <p className="text-muted">{t('Create a mailbox on this domain first. The alias then delivers there.')}</p>
        ))}
      {canOperate && !tab && resource.kind === 'MAILBOX' && resource.state !== 'REVOKED' && (
        <OwnerChoice resource={resource} />
      )}
      {isOwn && !tab && (
        <div className="hosted-operations">
          <Button asChild>
            <Link to={mailboxPageHref(getActiveWorkspaceId(), resource.connectionId!)} onClick={onClose}>
              {t('Open mailbox')}
            </Link>
          </Button>
          <Button variant="outline" onClick={() => setTab('vacation')}>
            {t('Automatic replies and forwarding')}
          </Button>
        </div>
      )}
      {isOwn && tab && (
        <PolicyEditors
          resource={resource}
          tab={tab}
          onTab={setTab}
          onChange={() => setAsked(undefined)}
          onReview={(kind, fields) => ask({ kind, ...fields })}
        />
      )}
      {!tab && operations.length > 0 && (
        <div className="hosted-operations">
          {operations.map(kind => (
            <Button
              key={kind}
              variant={kind.endsWith('CREATE') || kind.endsWith('RESUME') ? undefined : 'ghost'}
              disabled={kind === 'ALIAS_CREATE' && !target}
              onClick={() => ask({ kind, ...(kind === 'ALIAS_CREATE' && { targetResourceId: target }) })}
            >
              {labelOf(kind)}
            </Button>
          ))}
        </div>
      )}
      <History key={revision} resource={resource} />
      {asked && <HostedOperationDialog asked={asked} onClose={() => setAsked(undefined)} />}
    </>
  )
}

function History({ resource: { id: resource_id, canOperate } }: Pick<ResourceProps, 'resource'>) {
  const t = useText()
  const { formatDate } = useDates()
  const { nameOf } = useResourceLabels()
  const { answer = [], refresh } = useHostedOperations(resource_id)
  const outcomes = { PENDING: t('The mail server is following'), DONE: t('Done'), FAILED: t('Failed') }
  if (!answer.length) return null
  return (
    <details className="hosted-history" open={answer[0]!.outcome !== 'DONE'}>
      <summary>{t('History')}</summary>
      <ul>
        {answer.map(({ id, kind, outcome, created_date }) => (
          <li key={id}>
            <span>
              {nameOf(kind)} · {outcomes[outcome]}
            </span>
            <time dateTime={created_date}>{formatDate(created_date, { dateStyle: 'medium', timeStyle: 'short' })}</time>
            {outcome !== 'DONE' && canOperate && (
              <Button
                size="sm"
                variant="secondary"
                onClick={() =>
                  attempt(
                    async () => {
                      await reconcileHostedOperation({ operation_id: id })
                      refresh()
                    },
                    { failed: t('The mail server could not be asked') },
                  )
                }
              >
                {t('Check again')}
              </Button>
            )}
          </li>
        ))}
      </ul>
    </details>
  )
}
