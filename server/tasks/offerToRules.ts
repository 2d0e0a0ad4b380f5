import { offerTaskEvents } from '#server/tasks/offerTaskEvents.ts'
import { offerTaskSteps } from '#server/tasks/offerTaskSteps.ts'

offerTaskEvents()
offerTaskSteps()
