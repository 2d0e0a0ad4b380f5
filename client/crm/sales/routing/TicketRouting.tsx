/*
 * Shows on a ticket who was recommended for it and lets people who may edit ask for a new
 * evaluation. The configurations of the ticket's queue decide whether one can be asked for, and
 * useRoutings brings the saved ones. Evaluations that still hold are drawn as advice and the
 * others as past ones. The chosen configuration and the kind of assignment are kept here and go
 * along with the request.
 */
import '#client/crm/sales/routing/routing.css'
import { useState } from 'react'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useCrmFormatters } from '#client/crm/foundation/shared/useCrmFormatters.ts'
import { RecordBlock } from '#client/crm/records/shared/RecordBlock.tsx'
import type { RecordSectionProps } from '#client/crm/records/shared/RecordSection.ts'
import { useText } from '#client/crm/sales/routing/copy.ts'
import { evaluateRouting } from '#client/crm/sales/routing/data.ts'
import { PastRouting } from '#client/crm/sales/routing/PastRouting.tsx'
import { RoutingAdvice } from '#client/crm/sales/routing/RoutingAdvice.tsx'
import { useRouteWords } from '#client/crm/sales/routing/useRouteWords.ts'
import { useRoutings } from '#client/crm/sales/routing/useRoutings.ts'
import { AppSegmentedControl } from '#client/ui/kit/AppSegmentedControl.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { GovernanceStatus } from '#client/ui/requests/GovernanceStatus.tsx'
import { useGovernanceWrite } from '#client/ui/requests/useGovernanceWrite.ts'
import { isTicketOver } from '#common/crm/records/recordLabels.ts'
import { ROUTE_MODES, type RouteMode } from '#common/crm/sales/routing/records.ts'

/** Who is to get a ticket next, and why not the others. It is there where somebody has said who can get those of its queue. */
export default function TicketRouting({ record, canEdit }: RecordSectionProps) {
  const t = useText()
  const { language } = useLanguage()
  const format = useCrmFormatters()
  const { modes } = useRouteWords()
  const { id: record_id, queue_id, status } = record
  const known = useRecords('CrmServiceRoute', { query: { archived: false }, sort: 'created_date' })
  // Only configurations whose current version names the queue of this ticket count, so moving the
  // ticket to another queue changes the choice.
  const routes = known.records.filter(({ current }) => current?.queueId === queue_id)
  // The answer holds one page. setAfter asks for the one after it, whose rows take the place of
  // those shown instead of being added to them.
  const { answer, error, isLoading, reload, setAfter } = useRoutings(record_id)
  const write = useGovernanceWrite('SERVICE_ROUTE_EVAL', record_id)
  const [mode, setMode] = useState<RouteMode>('ASSIGN')
  const [chosen, choose] = useState('')
  // Falls back to the first configuration when nothing is chosen, and also when the chosen one is
  // archived or moved to another queue in the meantime.
  const route = routes.find(({ id }) => id === chosen) ?? routes[0]
  const { rows = [] } = answer ?? {}
  const mayEvaluate = canEdit && !!route && !isTicketOver(status)
  // Reading the evaluations again does not count as waiting once there is an answer, so the rows
  // stay in sight while useRoutings refreshes them.
  const isWaiting = (!answer && isLoading) || known.isLoading
  // This has to stay below the hooks, since React needs them called in the same order on each
  // render. An error keeps the block in sight, so that people can try again.
  if (!isWaiting && !error && !rows.length && !mayEvaluate) return null

  // The Persian name is used only in Persian, and an empty one falls back to the common name.
  const nameOf = ({ name, current }: (typeof routes)[number]) => (language === 'fa' && current?.labelFa) || name
  // The version goes along with the id, so the request names exactly the version that was on
  // screen. What comes of it is shown by GovernanceStatus, which gets the same write.
  const evaluate = ({ id: definition_id, version }: (typeof routes)[number]) =>
    void write.run(evaluateRouting, { record_id, definition_id, version, mode }, record.title)
  // Rows exist only if there is an answer, which is why answer!.now holds inside the map. The
  // advice gets the time of the answer and not that of the browser.
  return (
    <RecordBlock
      title={t('Support routing and handoff')}
      isWaiting={isWaiting}
      count={
        !rows.length && !error && <span className="max-md:hidden">{t('No routing evaluations have been saved.')}</span>
      }
    >
      {mayEvaluate && (
        <fieldset disabled={write.isLocked} className="flex flex-wrap items-end gap-md pt-sm">
          <legend className="sr-only">{t('Evaluate current capacity and presence')}</legend>
          {routes.length > 1 && (
            <ChoiceField
              label={t('Current queue configuration')}
              value={route.id}
              onChange={choose}
              options={routes.map(each => [each.id, `${nameOf(each)} · ${format.count(each.version)}`])}
            />
          )}
          <AppSegmentedControl<RouteMode>
            ariaLabel={t('Assignment type')}
            value={mode}
            onValueChange={setMode}
            options={ROUTE_MODES.map(value => ({ value, label: modes[value] }))}
          />
          <Button type="button" variant="outline" onClick={() => evaluate(route)}>
            {t('Save current evaluation')}
          </Button>
        </fieldset>
      )}
      <GovernanceStatus write={write} />
      <ErrorNotice error={error} onRetry={reload} />
      {rows.map(routing =>
        routing.isCurrent ? (
          <RoutingAdvice key={routing.id} routing={routing} now={answer!.now} record={record} />
        ) : (
          <PastRouting key={routing.id} routing={routing} />
        ),
      )}
      {answer?.next && (
        <Button variant="ghost" size="sm" onClick={() => setAfter(answer.next)}>
          {t('Next page')}
        </Button>
      )}
    </RecordBlock>
  )
}
