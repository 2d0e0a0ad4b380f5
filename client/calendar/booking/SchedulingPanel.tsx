import '#client/calendar/booking/scheduling.css'
import { useState } from 'react'
import { useText } from '#client/calendar/booking/copy.ts'
import { OwnBookingPages } from '#client/calendar/booking/OwnBookingPages.tsx'
import { Resources } from '#client/calendar/booking/Resources.tsx'
import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { DialogHeader, DialogTitle } from '#client/ui/kit/Dialog.tsx'
import { SideSheet, SideSheetContent } from '#client/ui/kit/SideSheet.tsx'
import { Tab, TabList, TabPanel, Tabs } from '#client/ui/kit/Tabs.tsx'
import { hasPermission } from '#common/access/permissions.ts'

export default function SchedulingPanel({ onClose }: { onClose: () => void }) {
  const t = useText()
  const canMeet = hasPermission(useWorkspaceAccess().permissions, 'meet.manage')
  const [tab, setTab] = useState(canMeet ? 'pages' : 'resources')
  return (
    <SideSheet open onOpenChange={isOpen => isOpen || onClose()}>
      <SideSheetContent aria-describedby={undefined}>
        <DialogHeader>
          <DialogTitle>{t('Rooms and booking pages')}</DialogTitle>
        </DialogHeader>
        <Tabs value={tab} onValueChange={setTab}>
          <TabList aria-label={t('Rooms and booking pages')} className="my-lg">
            {canMeet && <Tab value="pages">{t('Booking pages')}</Tab>}
            <Tab value="resources">{t('Rooms and equipment')}</Tab>
          </TabList>
          <TabPanel value="pages">
            <OwnBookingPages />
          </TabPanel>
          <TabPanel value="resources">
            <Resources />
          </TabPanel>
        </Tabs>
      </SideSheetContent>
    </SideSheet>
  )
}
