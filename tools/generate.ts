/*
 * Runs generateStale to its end; a rejection makes the script fail.
 */
import { generateStale } from './steps';

await generateStale();
