/** What waits for the connection is kept on the device and sent later. To the person it is done. */
export async function keptIsDone(change: Promise<unknown>) {
  try {
    await change
  } catch (error) {
    if ((error as { code?: string }).code !== 'TASK_EDIT_PENDING') throw error
  }
}
