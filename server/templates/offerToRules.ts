import { savedTemplateItem, toTaskInitialValues } from '#common/templates/taskTemplates.ts'
import { offerStep } from '#server/automations/shared/steps.ts'
import { editNow } from '#server/tasks/shared/editNow.ts'
import { countUse } from '#server/templates/shared/createFromTemplate.ts'
import { priorityToday } from '#server/workflows/shared/priorityToday.ts'

offerStep({
  type: 'apply_template_to_task',
  async run({ templateId = '', mode = 'fill' }, { c, task }) {
    const template = await c.get('TaskTemplate', templateId)
    const { priority, ...others } = toTaskInitialValues(savedTemplateItem(template))
    const values = Object.entries({
      ...others,
      ...(priority && { priority: await priorityToday(c, task!, priority) }),
    })
    const isEmpty = (value: unknown) => value == null || value === '' || (Array.isArray(value) && !value.length)
    // What people have written stays, unless the rule is to replace it.
    const taken = values.filter(
      ([field, value]) => !isEmpty(value) && (mode === 'replace' || isEmpty({ ...task }[field as keyof typeof task])),
    )
    const { task: changed } = await editNow(c, task!.id, 'update', Object.fromEntries(taken))
    await countUse(templateId, c)
    return { affected: [{ type: 'task', id: task!.id, label: changed!.title }] }
  },
})
