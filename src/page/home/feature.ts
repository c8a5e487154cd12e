/*
 * Hands the locator a function that makes the home controller, not a finished one.
 */
import { locator } from '@/kernel/locator'
import { HomeController } from './home_controller'

locator.lazyPut('HomeController', () => new HomeController())
