/*
 * Starts the app; nothing here waits for the returned promise.
 */
import { startUp } from '@/application/start_up'

void startUp()
