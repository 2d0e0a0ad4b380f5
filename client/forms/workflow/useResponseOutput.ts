import { useState } from 'react'
import { downloadFile } from '#client/core/files/downloads.ts'
import { resolveApiUrl } from '#client/core/http/resolveApiUrl.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/forms/workflow/copy.ts'
import { createFormTask, generateFormResponseOutput } from '#client/forms/workflow/data.ts'
import { showTaskCreatedToast } from '#client/tasks/shared/showTaskCreatedToast.tsx'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { describeFormAnswers } from '#common/forms/describeFormAnswers.ts'
import type { FormResponseDetails } from '#common/forms/workflow/functions.ts'

/** What can be made of a response: a PDF, and a task. */
export function useResponseOutput({ response, version, form }: FormResponseDetails, title: string, reload: () => void) {
  const t = useText()
  const { language } = useLanguage()
  const [isPrinting, setPrinting] = useState(false)
  const [isMaking, setMaking] = useState(false)
  const responseId = response.id

  async function print() {
    setPrinting(true)
    const download = async () => {
      const { file_url, file_name } = await generateFormResponseOutput({ responseId })
      await downloadFile(resolveApiUrl(file_url), file_name)
    }
    await attempt(download, { failed: t('The PDF could not be created.') })
    setPrinting(false)
  }

  async function makeTask() {
    setMaking(true)
    const answers = describeFormAnswers(version.schema_json, response.submitted_data, language)
    const description = [t('Created from form response: {0}', responseId), ...answers].join('\n')
    const create = async () => {
      const name = t('Form response: {0}', title).slice(0, 500)
      const task = await createFormTask({ responseId, title: name, description: description.slice(0, 100_000) })
      showTaskCreatedToast({ ...task, workspace_id: form.workspace_id })
    }
    await attempt(create, { failed: t('Task was not created.') })
    setMaking(false)
    reload()
  }
  return { isPrinting, print, isMaking, makeTask }
}
