import { callable } from '#client/core/data/serverFunctions.ts'
import * as functions from '#common/dashboards/deliveries/functions.ts'

export const { scheduleDelivery, endDelivery, refuseDeliveries } = callable(functions)
