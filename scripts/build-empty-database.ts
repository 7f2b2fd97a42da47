import { emptyDatabase } from "../database/empty";

await emptyDatabase();
