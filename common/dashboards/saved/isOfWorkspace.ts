/** Whether a dashboard stands among those of the workspace. Those of sales and support stand in the CRM, for people who use that. */
export const isOfWorkspace = ({ source_type }: { source_type?: string }) => source_type !== 'CRM'
