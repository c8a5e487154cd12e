import { locator } from '@/kernel/locator'
import { HotfixService } from './hotfix_service'

locator.lazyPut('HotfixService', () => new HotfixService())
