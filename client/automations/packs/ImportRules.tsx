import { useRef, useState } from 'react'
import { useText } from '#client/automations/packs/copy.ts'
import { importAutomationRules } from '#client/automations/packs/data.ts'
import { useRequest } from '#client/core/requests/useRequest.ts'
import { FileInput } from '#client/files/shared/FileInput.tsx'
import { toast } from '#client/ui/feedback/toast.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Textarea } from '#client/ui/kit/Textarea.tsx'

/** Brings back what somebody has exported. */
export default function ImportRules({ onDone, onClose }: { onDone: () => void; onClose: () => void }) {
  const t = useText()
  const [text, setText] = useState('')
  const file = useRef<HTMLInputElement>(null)
  const request = useRequest('AUTOMATION_RULE', 'import')
  return (
    <FormDialog
      title={t('Import automations')}
      description={t('They come paused and belong to you, so that you can look at them first.')}
      saveLabel={t('Import')}
      canSave={!!text.trim()}
      request={request}
      save={async () => {
        const { created } = await request.send(importAutomationRules, { import_json: text })
        toast({ title: t('{0} automation{1} imported', created.length, created.length === 1 ? '' : 's') })
        onDone()
      }}
      onClose={onClose}
    >
      <Button type="button" variant="secondary" className="self-start" onClick={() => file.current?.click()}>
        {t('Choose a file')}
      </Button>
      <FileInput ref={file} accept="application/json,.json" onFiles={([chosen]) => chosen?.text().then(setText)} />
      <FormField label={t('Text of the export')}>
        <Textarea dir="ltr" rows={8} value={text} onChange={event => setText(event.target.value)} />
      </FormField>
    </FormDialog>
  )
}
