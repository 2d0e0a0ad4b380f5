/*
 * Lets somebody set up a report in a dialog and hand it on with a name. The dialog keeps an
 * address of its own in state and offers it to the reporting panel through ReportAddress, so the
 * panel works as on a page while the browser's address stays untouched. The question is read from
 * that address on each render, and submitting turns it back into a preset.
 */
import { type ComponentProps, useState } from 'react'
import { useText } from '#client/planning/copy.ts'
import { readReportAddress, ReportAddress } from '#client/planning/reports/reportAddress.ts'
import { addressOfPreset, presetOf } from '#client/planning/reports/reportPreset.ts'
import { TaskReportingPanel } from '#client/planning/reports/TaskReportingPanel.tsx'
import { useReportTitle } from '#client/planning/reports/useReportTitle.ts'
import type { ReportToChoose } from '#client/planning/shared/openReportChoice.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Dialog, DialogContent, DialogFooter, DialogHeader, DialogTitle } from '#client/ui/kit/Dialog.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'

/** A report with all that it can be asked, to be kept under a name. */
export default function ReportChoice(props: ReportToChoose & { onClose: () => void }) {
  const { report, title = '', saveLabel, onChoose, onClose } = props
  const t = useText()
  // Read from the given report only at the first render; later changes of that prop do not reset
  // the choices. Without a report the address starts empty.
  const [address, setAddress] = useState(() => new URLSearchParams(report && addressOfPreset(report)))
  const [name, setName] = useState(title)
  const question = readReportAddress(address)
  const usual = useReportTitle(question)
  // Gives work a copy, because changing the old parameters in place would hand React the same
  // object and nothing would be drawn again.
  const change: NonNullable<ComponentProps<typeof ReportAddress>['value']>[1] = work =>
    setAddress(before => work(new URLSearchParams(before)))
  return (
    <Dialog open onOpenChange={onClose}>
      <DialogContent aria-describedby={undefined} className="md:w-[960px]">
        <DialogHeader>
          <DialogTitle>{t('Report')}</DialogTitle>
        </DialogHeader>
        <ReportAddress value={[address, change]}>
          <div className="mt-lg flex flex-col gap-xl">
            <TaskReportingPanel />
          </div>
        </ReportAddress>
        <form
          onSubmit={event => {
            // Keeps the browser from submitting the form itself and loading the page anew.
            event.preventDefault()
            // A name of nothing but spaces is trimmed to nothing and gives way to the usual title,
            // the one the placeholder shows.
            onChoose({ ...presetOf(question) }, name.trim() || usual)
            onClose()
          }}
        >
          <FormField label={t('Name')} className="mt-lg">
            <Input
              dir="auto"
              maxLength={100}
              placeholder={usual}
              value={name}
              onChange={event => setName(event.target.value)}
            />
          </FormField>
          <DialogFooter>
            <Button type="button" variant="ghost" onClick={onClose}>
              {t('Cancel')}
            </Button>
            <Button>{saveLabel}</Button>
          </DialogFooter>
        </form>
      </DialogContent>
    </Dialog>
  )
}
