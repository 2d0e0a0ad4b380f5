/*
 * Lists the sources of the events that rules can react to, and above them the connected services
 * for people who may manage workspace rules. `EventSources` reads the automation offers, turns
 * their event names into a set, and lets `automationEventSources` sort that set into sections.
 * Each section then takes its title and hint from a local table and its event labels from the
 * shared catalogue.
 */
import { ConnectedServices } from '#client/automations/connections/ConnectedServices.tsx'
import { useAutomationsPage } from '#client/automations/overview/AutomationsContext.ts'
import { useText } from '#client/automations/overview/copy.ts'
import { listAutomationOffers } from '#client/automations/overview/data.ts'
import { automationEventSources } from '#client/automations/overview/eventSources.ts'
import { useAnswer } from '#client/core/data/useAnswer.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { UnreadRecords } from '#client/ui/loaders/UnreadRecords.tsx'
import { automationTokenLabel, familyLabel } from '#common/automations/catalogue/labels.ts'

/** In which services rules write, and where the events come from that they can hear. */
export function ConnectionsTab() {
  const { governance } = useAutomationsPage()
  return (
    <>
      {governance.canManageWorkspaceRules && <ConnectedServices />}
      <EventSources />
    </>
  )
}

function EventSources() {
  const t = useText()
  const { language } = useLanguage()
  const { answer, error, reload } = useAnswer(() => listAutomationOffers({}))
  // Covers both waiting and failure: without an answer, the error is passed on if there is one and
  // null otherwise, together with the means to read again.
  if (!answer) return <UnreadRecords error={(error as Error | undefined) ?? null} reload={reload} />
  // Keyed by the id of a source. The value type admits undefined, so an id without an entry here
  // must be handled: its title then comes from `familyLabel` and its hint stays empty.
  const names: Readonly<Record<string, readonly [title: string, hint: string] | undefined>> = {
    tasks: [t('Tasks'), t('Live task mutations + scheduled due-date sweep')],
    chat: [t('Chat'), t('Message send + reaction flows')],
    forms: [t('Forms'), t('Assignments + submission updates')],
    members: [t('Members'), t('Membership create, remove, and role changes')],
    'docs-clips': [t('Docs, Clips, Vault, Attendance'), t('Cross-product emitters')],
  }
  // Unlike the names above, this table has no fallback when it is read, so a new mode needs its
  // own entry here.
  const modes = { live: t('Live'), scheduled: t('Scheduled'), both: t('Scheduled + Live change detection') }
  return (
    <div className="automation-sources">
      {automationEventSources(new Set(answer.events)).map(({ id, entries }) => (
        <section key={id}>
          <h2>{names[id]?.[0] ?? familyLabel(id, language)}</h2>
          <p className="text-muted">{names[id]?.[1]}</p>
          <ul>
            {entries.map(({ event, mode }) => (
              <li key={event}>
                {automationTokenLabel(event, language)}
                <small>{modes[mode]}</small>
              </li>
            ))}
          </ul>
        </section>
      ))}
    </div>
  )
}
