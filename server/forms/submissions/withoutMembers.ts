import type { FormSchema } from '#common/forms/schema.ts'

/** A form for people from outside, who hear nothing of those who work on their answers. */
export function withoutMembers(schema: FormSchema): FormSchema {
  const { submitButtonText, workflow, payment } = schema.settings
  return {
    ...schema,
    pages: schema.pages.map(page => ({
      ...page,
      elements: page.elements.map(({ assigneeEmail, ...element }) =>
        assigneeEmail || element.type === 'TASK' ? { ...element, assigned_internally: true } : element,
      ),
    })),
    settings: { submitButtonText, workflow: { conditionalRules: workflow?.conditionalRules }, payment },
  }
}
