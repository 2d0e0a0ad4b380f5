import { Suspense, useEffect } from 'react'
import { lazyPage } from '#client/core/navigation/lazyPage.ts'
import { endTaskCreation, noteShownForm, useTaskCreations } from '#client/tasks/shared/openTaskCreation.ts'
import { preloadWhenIdle } from '#client/ui/viewport/preloadWhenIdle.ts'
import { whenPageSettled } from '#client/ui/viewport/whenPageSettled.ts'

const TaskCreationModal = lazyPage(() => import('#client/tasks/shared/TaskCreationModal.tsx'), 'TaskCreationModal')

/** New tasks are written over every page. */
export default function TaskCreationOverlay() {
  // Whoever has asked for the form types at once: it has to be there.
  useEffect(() => whenPageSettled(document.body, () => preloadWhenIdle(TaskCreationModal)), [])
  return useTaskCreations().map(({ key, ...creation }) => (
    <Suspense key={key}>
      <TaskCreationModal {...creation} onClose={() => endTaskCreation(key)} />
      <Shown form={key} />
    </Suspense>
  ))
}

/** Appears together with the form, once its code has arrived. */
function Shown({ form }: { form: number }) {
  useEffect(() => noteShownForm(form), [form])
  return null
}
