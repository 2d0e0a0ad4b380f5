import { useState } from 'react'
import { AiPermissionsPanel } from '#client/assistant/settings/AiPermissionsPanel.tsx'
import { useText } from '#client/assistant/settings/copy.ts'
import { DailyBriefingPanel } from '#client/assistant/settings/DailyBriefingPanel.tsx'
import { MeetingAttendancePanel } from '#client/assistant/settings/MeetingAttendancePanel.tsx'
import { MeetingPreparationPanel } from '#client/assistant/settings/MeetingPreparationPanel.tsx'
import { useHasService } from '#client/core/access/useHasService.ts'
import { Dialog, DialogContent, DialogDescription, DialogHeader, DialogTitle } from '#client/ui/kit/Dialog.tsx'
import { Tab, TabList, TabPanel, Tabs } from '#client/ui/kit/Tabs.tsx'

export default function OrlekControlsDialog({ onClose }: { onClose: () => void }) {
  const t = useText()
  const hasModel = useHasService('models')
  const [section, setSection] = useState('attendance')
  const panel = 'mt-lg flex flex-col gap-lg'
  return (
    <Dialog open onOpenChange={isOpen => isOpen || onClose()}>
      <DialogContent className="md:w-[720px]">
        <DialogHeader>
          <DialogTitle>{t('Orlek controls')}</DialogTitle>
          <DialogDescription>
            {t('Meeting attendance, reports and your personal assistant settings.')}
          </DialogDescription>
        </DialogHeader>
        {!hasModel && (
          <p className="mt-md text-muted">
            {t(
              'No model is set up here. Briefings and agendas are put together by plain rules, and Orlek remembers nothing new.',
            )}
          </p>
        )}
        <Tabs value={section} onValueChange={setSection}>
          <TabList aria-label={t('Orlek controls')} className="mt-lg flex-none">
            <Tab value="attendance">{t('Attendance')}</Tab>
            <Tab value="briefing">{t('Daily briefing')}</Tab>
            <Tab value="permissions">{t('Permissions and memory')}</Tab>
            <Tab value="preparation">{t('Meeting preparation')}</Tab>
          </TabList>
          <TabPanel value="attendance" className={panel}>
            <MeetingAttendancePanel />
          </TabPanel>
          <TabPanel value="briefing" isKept className={panel}>
            <DailyBriefingPanel onLeave={onClose} />
          </TabPanel>
          <TabPanel value="permissions" isKept className={panel}>
            <AiPermissionsPanel />
          </TabPanel>
          <TabPanel value="preparation" isKept className={panel}>
            <MeetingPreparationPanel />
          </TabPanel>
        </Tabs>
      </DialogContent>
    </Dialog>
  )
}
