import '#client/email/domains/domains.css'
import { useState } from 'react'
import { useRequest } from '#client/core/requests/useRequest.ts'
import { useMinute } from '#client/core/text/clock.ts'
import { useDates } from '#client/core/text/useDates.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/email/domains/copy.ts'
import { lookAtDomain, reserveDomain } from '#client/email/domains/data.ts'
import { DomainLifecycleDialog, useOperationLabel } from '#client/email/domains/DomainLifecycleDialog.tsx'
import { HostedDnsSetup } from '#client/email/domains/HostedDnsSetup.tsx'
import { hostingStateLabel } from '#client/email/domains/hostingStateLabel.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { RiridaMail } from '#client/ui/icons/RiridaMail.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { UnconfirmedRequest } from '#client/ui/requests/UnconfirmedRequest.tsx'
import { SettingsPanel } from '#client/ui/settings/SettingsPanel.tsx'
import { formatNumber } from '#common/core/text/numbers.ts'
import { type MailTarget, setUpDns } from '#common/email/domains/dnsSetup.ts'
import { domainOperations } from '#common/email/domains/domainOperations.ts'
import type { HostedDomains } from '#common/email/domains/functions.ts'
import type { DomainOperation } from '#common/email/domains/records.ts'
import { takesMail } from '#common/email/domains/takesMail.ts'

interface HostedDomainPanelProps {
  domain: HostedDomains['items'][number]
  target: MailTarget | null
}

/** A domain, how far its setup has come, and what can be done with it. */
export function HostedDomainPanel({ domain, target }: HostedDomainPanelProps) {
  const t = useText()
  const labelOf = useOperationLabel()
  const { language } = useLanguage()
  const { formatDate } = useDates()
  const now = useMinute() * 60_000 + 59_999
  const request = useRequest('HOSTED_DOMAIN', domain.id)
  const [operation, setOperation] = useState<DomainOperation>()
  const { id, name, displayName, state, ownership, observedAt, observations } = domain
  const { records, hasLapsed, activationReady } = setUpDns(domain, target, new Date(now))
  const isReleased = state === 'RELEASED'
  const isOn = takesMail(domain)
  const inPlace = records.filter(record => record.state === 'MATCH').length
  const isComplete = isOn && inPlace === records.length
  const isIncomplete = !!target && !!observedAt && !hasLapsed && inPlace < records.length
  const isHeldElsewhere = ownership === 'UNVERIFIED' && observations?.OWNERSHIP?.status === 'MATCH'
  const operations = domainOperations(domain)
  const canActivate = activationReady && operations.includes('DOMAIN_ACTIVATE')
  const others = operations.filter(each => each !== 'DOMAIN_ACTIVATE')

  const look = () => attempt(() => lookAtDomain({ domain_id: id }), { failed: t('The DNS was not checked') })
  const reserveAgain = () =>
    attempt(() => request.send(reserveDomain, { name }, name), { failed: t('The domain was not reserved') })
  const status = isReleased || state === 'SUSPENDED' ? state : ownership

  const isBusy = request.isSending || !!request.open
  const setup = <HostedDnsSetup domainName={name} records={records} hasTarget={!!target} />
  return (
    <SettingsPanel
      icon={RiridaMail}
      title={<bdi>{displayName}</bdi>}
      description={
        <>
          {hostingStateLabel(status, t)}
          {isOn && (
            <>
              <br />
              {t('Its addresses get mail here')}
            </>
          )}
        </>
      }
      bodyClassName="grid gap-lg"
    >
      {request.open && <UnconfirmedRequest request={request.open} />}
      {isHeldElsewhere && (
        <Notice>
          {t(
            'Another workspace has proved this domain. Give it up there, or delete the TXT record of that workspace: then it becomes yours within 30 days.',
          )}
        </Notice>
      )}
      {ownership === 'EXPIRED' && (
        <Notice>{t('Put the ownership TXT record back. Mail goes on until somebody else proves the domain.')}</Notice>
      )}
      {isReleased ? (
        <div>
          <p className="mb-md">
            {t('The mail of its addresses is still here. They work again once you prove the domain.')}
          </p>
          <Button variant="outline" busy={request.isSending} onClick={() => void reserveAgain()}>
            {t('Reserve domain')}
          </Button>
        </div>
      ) : isComplete ? (
        <details className="dns-done">
          <summary>{t('Its DNS records are in place')}</summary>
          {setup}
        </details>
      ) : (
        setup
      )}
      {!isReleased && (
        <div className="dns-actions">
          {canActivate && (
            <Button disabled={isBusy} onClick={() => setOperation('DOMAIN_ACTIVATE')}>
              {labelOf('DOMAIN_ACTIVATE')}
            </Button>
          )}
          <Button
            variant={canActivate || isComplete ? 'outline' : undefined}
            busy={request.isSending}
            disabled={isBusy}
            onClick={() => void look()}
          >
            {t('Observe current public DNS')}
          </Button>
          {others.map(each => (
            <Button key={each} variant="ghost" disabled={isBusy} onClick={() => setOperation(each)}>
              {labelOf(each)}
            </Button>
          ))}
          <output>
            {observedAt && (
              <p>
                {t('Last checked:')} {formatDate(observedAt, { dateStyle: 'medium', timeStyle: 'short' })}
              </p>
            )}
            {isIncomplete && (
              <p>
                {t(
                  '{0} of {1} records are in place.',
                  formatNumber(inPlace, language),
                  formatNumber(records.length, language),
                )}{' '}
                {t('New records can take some hours to show.')}
              </p>
            )}
            {canActivate && t('DNS checks passed. You can now review domain activation.')}
            {hasLapsed && t('These results expired. Check DNS again before activation.')}
          </output>
        </div>
      )}
      {operation && (
        <DomainLifecycleDialog domain={domain} operation={operation} onClose={() => setOperation(undefined)} />
      )}
    </SettingsPanel>
  )
}
