import type { ComponentType } from 'react'
import { useSearchParams } from 'react-router'
import { AuditLog } from '#client/console/operations/AuditLog.tsx'
import { Capacity } from '#client/console/operations/Capacity.tsx'
import { useText } from '#client/console/operations/copy.ts'
import { Incidents } from '#client/console/operations/Incidents.tsx'
import { Jobs } from '#client/console/operations/Jobs.tsx'
import { Monitoring } from '#client/console/operations/Monitoring.tsx'
import { Release } from '#client/console/operations/Release.tsx'
import { useOperatorRole } from '#client/console/shared/useOperatorRole.ts'
import { Slot } from '#client/ui/frame/Slot.tsx'
import { Tab, TabList, TabPanel, Tabs } from '#client/ui/kit/Tabs.tsx'
import { mayOperate } from '#common/access/operators.ts'

const Security = () => <Slot name="ConsoleSecurity" with={{}} />

/** How the service is doing, how safe it is, and what operators have done. The address names the open part. */
export default function Operations() {
  const t = useText()
  const role = useOperatorRole()
  const [search, setSearch] = useSearchParams()
  const parts: { key: string; title: string; Part: ComponentType; isSettings?: boolean }[] = [
    { key: 'health', title: t('Monitoring'), Part: Monitoring, isSettings: true },
    { key: 'security', title: t('Security'), Part: Security, isSettings: true },
    ...(mayOperate(role, 'readAudit') ? [{ key: 'audit', title: t('Audit logs'), Part: AuditLog }] : []),
    { key: 'incidents', title: t('Incidents'), Part: Incidents },
    { key: 'jobs', title: t('Jobs & repairs'), Part: Jobs },
    { key: 'capacity', title: t('Capacity'), Part: Capacity, isSettings: true },
    { key: 'evidence', title: t('Backups & release'), Part: Release, isSettings: true },
  ]
  const open = parts.find(({ key }) => key === search.get('operation')) ?? parts[0]!
  return (
    <Tabs value={open.key} onValueChange={operation => setSearch({ management: 'operations', operation })}>
      <TabList aria-label={t('Operations & security')}>
        {parts.map(({ key, title }) => (
          <Tab key={key} value={key}>
            {title}
          </Tab>
        ))}
      </TabList>
      <TabPanel
        key={open.key}
        value={open.key}
        className={open.isSettings ? 'settings-area -mt-xl' : 'flex flex-col gap-lg'}
      >
        <open.Part />
      </TabPanel>
    </Tabs>
  )
}
