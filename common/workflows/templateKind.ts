/** As what a template is stored: for its maker alone, or for the workspace. */
export const templateKind = (isOwn?: boolean) => (isOwn ? 'PersonalWorkflowTemplate' : 'WorkflowTemplate')
