/** A connected workspace may not learn who has its task: then that names nobody, and only its id tells. */
export const assignedFields: ('assignee_emails' | 'id')[] = ['assignee_emails', 'id']

/** A search for the tasks of somebody: by their address, and the ids of those that do not name them. It is quicker without such tasks. */
export const assignedTo = (marks: readonly string[]) =>
  marks.length > 1
    ? { query: {}, where: [{ field: assignedFields, texts: [...marks] }] }
    : { query: { assignee_emails: marks[0] as never }, where: [] }
