/** What somebody has changed since they began. The rest is left out, so that what a colleague has changed there meanwhile stays. */
export const changedFields = <Form extends object>(first: Form, now: Form) =>
  Object.fromEntries(
    Object.entries(now).filter(([field, value]) => value !== first[field as keyof Form]),
  ) as Partial<Form>
